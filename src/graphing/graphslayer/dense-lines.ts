/**
 * Lines that cross the paper many times, as fast waves and long lists do. Without a graphics processor one long path
 * takes several times as long as the same lines in pieces. Those of lines that let others through are drawn on a
 * surface of their own, which is laid over the graph once: so nothing shows where they overlap.
 */
import type { DashedLines } from '../dasheddrawer';
import type { Screen } from '../screen';

/** Points in a piece. */
const PIECE = 50;
/** How many times as long as two sides of the paper dense lines are. Pieces that lie on one another get rough edges. */
const DENSE = 20;

let surface: CanvasRenderingContext2D | undefined;

export function isDense(lines: readonly number[][], { width, height }: Screen): boolean {
  let length = 0;
  for (const line of lines) {
    for (let i = 2; i < line.length; i++) length += Math.abs(line[i] - line[i - 2]);
  }
  return width > 0 && height > 0 && length > DENSE * (width + height);
}

/** Strokes the lines in the style of the context. */
export function strokeInPieces(ctx: CanvasRenderingContext2D, dashedLines: readonly DashedLines[]) {
  if (ctx.globalAlpha === 1) {
    strokePieces(ctx, dashedLines);
    return;
  }
  const layer = clearSurface(ctx.canvas);
  layer.setTransform(ctx.getTransform());
  layer.lineWidth = ctx.lineWidth;
  layer.strokeStyle = ctx.strokeStyle;
  layer.lineJoin = ctx.lineJoin;
  layer.lineCap = ctx.lineCap;
  strokePieces(layer, dashedLines);
  ctx.save();
  ctx.resetTransform();
  ctx.drawImage(layer.canvas, 0, 0);
  ctx.restore();
}

function strokePieces(ctx: CanvasRenderingContext2D, dashedLines: readonly DashedLines[]) {
  for (const { lines, dashes } of dashedLines) {
    ctx.setLineDash(dashes);
    for (const line of lines) strokeLine(ctx, line);
  }
}

function strokeLine(ctx: CanvasRenderingContext2D, points: readonly number[]) {
  let length = 0;
  for (let start = 0; start + 2 < points.length; start += 2 * PIECE) {
    // The dashes go on from piece to piece.
    ctx.lineDashOffset = length;
    ctx.beginPath();
    ctx.moveTo(points[start], points[start + 1]);
    const end = Math.min(start + 2 * PIECE, points.length - 2);
    for (let i = start + 2; i <= end; i += 2) {
      ctx.lineTo(points[i], points[i + 1]);
      length += Math.hypot(points[i] - points[i - 2], points[i + 1] - points[i - 1]);
    }
    ctx.stroke();
  }
  ctx.lineDashOffset = 0;
}

/** As large as the canvas of the graph, and empty. */
function clearSurface({ width, height }: HTMLCanvasElement): CanvasRenderingContext2D {
  surface ??= document.createElement('canvas').getContext('2d')!;
  const { canvas } = surface;
  // A new size clears it too.
  if (canvas.width !== width || canvas.height !== height) Object.assign(canvas, { width, height });
  surface.resetTransform();
  surface.clearRect(0, 0, width, height);
  return surface;
}
