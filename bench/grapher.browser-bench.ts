/** A frame of the graph paper while it is panned, beside bare canvas calls for the same points. */
import { GraphMode } from '#core/types/graphmode';
import { Grapher } from '#graphing/grapher';
import { Viewport } from '#graphing/viewport';
import { GraphSettings } from '#main/graph_settings';
import type { BenchLine } from './bench';

/**
 * Times a panned frame of the real `Grapher` against the same polylines stroked directly on a
 * canvas, and the opening of sketches with and without ids that have no sketch. The curves are
 * computed once, in graph coordinates, for both sides. Grapher, sketches and canvas are set up at
 * load; `open` changes the sketch order that panning depends on and puts it back when done.
 */
const width = 960;
const height = 720;
const curveCount = 30;
const pointCount = 1500;

const curves = Array.from({ length: curveCount }, (_, curve) => {
  const points: number[] = [];
  for (let i = 0; i < pointCount; i++) {
    // The points run from -12 to 11.984 in steps of 0.016, beyond the 20 units in view, so a pan
    // of at most 0.18 never brings the end of a curve into sight.
    const x = (24 * i) / pointCount - 12;
    points.push(x, curve / 3 - 5 + 2 * Math.sin(x + curve));
  }
  return points;
});

const element = document.body.appendChild(document.createElement('div'));
/**
 * The cast further down hides from the type checker that just these members exist; a grapher that
 * calls another one needs it added here.
 */
const controller = {
  dispatch() {},
  s: (messageId: string) => messageId,
  find$: () => [],
  computeMajorLayout: () => ({ grapher: { left: 0, top: 0, width, height } }),
  isTraceEnabled: () => true,
  getItemModel() {},
  getItemCount: () => 0,
  shouldAudioTraceReverseExpressions() {},
  getItemEditableLabelMode() {},
  getDefaultStateViewport() {},
};
const grapher = new Grapher(
  element,
  new GraphSettings(),
  controller as unknown as Grapher['controller'],
  { notifyWhenSynced() {} },
);
grapher.update();
for (const [index, segment] of curves.entries()) {
  const branch = { graphMode: GraphMode.Y, segments: [segment], color: '#c74440' };
  grapher.updateSketch(String(index), [branch]);
}
const order = curves.map((_, index) => String(index));
grapher.setSketchOrder(order);

/** Frame by frame, as the page draws a graph that was just opened. */
async function open(ids: string[]) {
  grapher.setSketchOrder(ids);
  grapher.redrawSlowly();
  let isDone = false;
  grapher.notifyAfterRedraw(() => {
    isDone = true;
  });
  // Waiting for real animation frames makes the result a matter of whole frames, not of computing
  // time alone.
  while (!isDone) grapher.tick(await new Promise(requestAnimationFrame));
  grapher.setSketchOrder(order);
}
const notes = Array.from({ length: 200 }, (_, index) => `note ${index}`);

const canvas = document.body.appendChild(document.createElement('canvas'));
canvas.width = width;
canvas.height = height;
const ctx = canvas.getContext('2d')!;
ctx.lineJoin = 'round';
ctx.lineCap = 'round';
ctx.lineWidth = 2.5;
ctx.strokeStyle = '#c74440';
ctx.globalAlpha = 0.7;

let frames = 0;

export const lines: BenchLine[] = [
  {
    name: 'graph paper: panning 30 curves',
    limit: 3,
    rounds: 60,
    ours() {
      frames++;
      // Both sides advance the counter, so in alternation one side sees shifts such as 0.02, 0.06
      // and 0.1, and no frame repeats the view before it.
      const shift = (frames % 10) / 50;
      grapher.viewportController.setViewport(new Viewport(-10 + shift, 10 + shift, -7.5, 7.5));
      grapher.tick(0);
    },
    peer() {
      frames++;
      const shift = (frames % 10) / 50;
      ctx.clearRect(0, 0, width, height);
      for (const points of curves) {
        ctx.beginPath();
        for (let i = 0; i < points.length; i += 2) {
          // 960 pixels for 20 units and 720 for 15 both give 48 pixels a unit, and y is flipped
          // because canvas y grows downwards: without a shift, (0, 0) lands on (480, 360).
          ctx.lineTo((points[i] + 10 - shift) * 48, (7.5 - points[i + 1]) * 48);
        }
        ctx.stroke();
      }
    },
  },
  {
    name: 'graph paper: opening two curves with 200 notes between them, in frames',
    limit: 5,
    ours: () => open(['0', ...notes, '1']),
    peer: () => open(['0', '1']),
  },
];
