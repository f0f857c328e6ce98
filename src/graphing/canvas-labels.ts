/**
 * Turns the elements of a label into drawing commands, so that pictures show it as the page does: the
 * texts, the lines of fractions and roots, and the outlines of tall brackets.
 */

import { type PathInstruction, readPath, scalePath } from './canvas-labels/outline';
import { type DrawingContext, saveWithClass } from './drawing-context';
import { isMirrored, keepDirection, type TextDirection } from './mirrored-text';

interface Box {
  /** In pixels from the point of the label. */
  rect: { left: number; top: number };
  color: string;
}

export type LabelDrawCommand =
  | (Box & {
      type: 'text';
      text: string;
      font: string;
      /** The baseline, from the top of the box. */
      y: number;
      hasOutline: boolean;
    })
  | (Box & { type: 'path'; instructions: PathInstruction[] });

export interface LabelPlace {
  /** The point of the label, in pixels of the window. */
  pointCenterX: number;
  pointCenterY: number;
  hasOutline: boolean;
}

/** How far the boxes of texts reach below the baseline, in sizes of the font. */
const TEXT_DEPTH = 0.228;

export function computeDrawingCommandsForDOMLabel(
  element: Element,
  place: LabelPlace,
): LabelDrawCommand[] {
  const style = getComputedStyle(element);
  const commands: LabelDrawCommand[] = [];
  const locate = ({ left, top }: DOMRect) => ({
    left: left - place.pointCenterX,
    top: top - place.pointCenterY,
  });

  const box = element.getBoundingClientRect();
  // A grid line in the gaps of (2, 4) would look like a minus sign. A higher strip would hide points.
  const height = Number.parseFloat(style.fontSize) / 2;
  const width = box.width - height;
  if (place.hasOutline && width > 0 && element.matches('.lmr-static-math-view')) {
    const { left, top } = locate(box);
    const rect = { left: left + height / 2, top: top + (box.height - height) / 2 };
    commands.push({ type: 'path', rect, color: '#FFF', instructions: getBar(width, height) });
  }
  if (style.borderTopWidth !== '0px' && hasSize(box)) {
    commands.push({
      type: 'path',
      rect: locate(box),
      color: style.borderTopColor || '#000',
      instructions: getBar(box.width, Number.parseFloat(style.borderTopWidth) || 1),
    });
  }

  for (const node of element.childNodes) {
    if (node instanceof Text) {
      const { fontStyle, fontSize, fontFamily, color, direction } = style;
      for (const [text, textBox] of measureWords(node, direction as TextDirection)) {
        commands.push({
          type: 'text',
          rect: locate(textBox),
          text,
          font: `${fontStyle} ${fontSize} ${fontFamily}`,
          color: color || '#000',
          y: textBox.height - TEXT_DEPTH * Number.parseFloat(fontSize),
          hasOutline: place.hasOutline,
        });
      }
    } else if (node instanceof SVGSVGElement && node.firstElementChild?.localName === 'path') {
      const shapeBox = node.getBoundingClientRect();
      if (!hasSize(shapeBox)) continue;
      const data = node.firstElementChild.getAttribute('d') ?? '';
      const outline = readPath(data, node.getAttribute('viewBox') ?? '');
      commands.push({
        type: 'path',
        rect: locate(shapeBox),
        color: getComputedStyle(node).color || '#000',
        instructions: scalePath(outline, shapeBox.width, shapeBox.height),
      });
    } else if (node instanceof Element) {
      commands.push(...computeDrawingCommandsForDOMLabel(node, place));
    }
  }
  return commands;
}

/**
 * Each word has its own place: programs that show the picture in another font have wider or narrower blanks. In mirrored
 * texts, the whole line decides where words and marks stand.
 */
function measureWords(node: Text, direction: TextDirection): [text: string, box: DOMRect][] {
  const range = document.createRange();
  const words = isMirrored(node.data, direction) ? /\S(?:.*\S)?/g : /\S+/g;
  return Array.from(node.data.matchAll(words), ({ 0: text, index }): [string, DOMRect] => {
    range.setStart(node, index);
    range.setEnd(node, index + text.length);
    return [keepDirection(text, direction), range.getBoundingClientRect()];
  }).filter(([, box]) => hasSize(box));
}

function hasSize({ width, height }: DOMRect): boolean {
  return width > 0 && height > 0;
}

function getBar(width: number, thickness: number): PathInstruction[] {
  return [
    { type: 'moveTo', x: 0, y: 0 },
    { type: 'lineTo', x: width, y: 0 },
    { type: 'lineTo', x: width, y: thickness },
    { type: 'lineTo', x: 0, y: thickness },
  ];
}

/** Draws around the point of the label, which is the origin. */
export function drawCommandsToCtx(commands: readonly LabelDrawCommand[], ctx: DrawingContext) {
  saveWithClass(ctx, 'lmr-svg-label');
  // No outline may cover a neighbouring letter.
  for (const command of commands) {
    drawAt(ctx, command, () => {
      ctx.strokeStyle = '#FFF';
      ctx.lineWidth = 3;
      if (command.type === 'path') {
        tracePath(ctx, command.instructions);
        ctx.stroke();
      } else if (command.hasOutline) {
        ctx.miterLimit = 2;
        ctx.strokeText(command.text, 0, command.y);
      }
    });
  }
  for (const command of commands) {
    drawAt(ctx, command, () => {
      ctx.fillStyle = command.color;
      if (command.type === 'path') {
        tracePath(ctx, command.instructions);
        ctx.fill();
      } else {
        ctx.fillText(command.text, 0, command.y);
      }
    });
  }
  ctx.restore();
}

function drawAt(ctx: DrawingContext, command: LabelDrawCommand, draw: () => void) {
  ctx.save();
  ctx.translate(command.rect.left - 0.5, command.rect.top - 0.5);
  if (command.type === 'text') ctx.font = command.font;
  draw();
  ctx.restore();
}

function tracePath(ctx: DrawingContext, instructions: readonly PathInstruction[]) {
  ctx.beginPath();
  for (const it of instructions) {
    if (it.type === 'ellipse') {
      const { centerX, centerY, radiusX, radiusY, rotation, startAngle, endAngle } = it;
      const isCounterclockwise = it.anticlockwise;
      ctx.ellipse(
        centerX,
        centerY,
        radiusX,
        radiusY,
        rotation,
        startAngle,
        endAngle,
        isCounterclockwise,
      );
    } else {
      ctx[it.type](it.x, it.y);
    }
  }
  ctx.closePath();
}
