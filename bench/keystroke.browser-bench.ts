/** The page's own work for one key typed into a long list, beside the length of a frame. */
import { Calculator } from '#api/calculator';
import type { BenchLine } from './bench';

const FRAME = 16;

const host = document.body.appendChild(document.createElement('div'));
host.style.cssText = 'width: 1280px; height: 800px';
const calculator = new Calculator(host);
calculator.setExpressions(
  Array.from({ length: 300 }, (_, index) => ({
    id: `row-${index}`,
    latex: index % 3 === 0 ? `a_{${index}}=${index}` : `y=x+a_{${index - (index % 3)}}`,
  })),
);
// The first rows are measured and drawn over a few frames; only then is a key an ordinary key.
await new Promise((resolve) => setTimeout(resolve, 2000));
calculator.controller.dispatch({ type: 'move-focus-to-item', id: 'row-1' });

let typed = 0;

export const lines: BenchLine[] = [
  {
    name: 'one key in a list of 300 rows, to one frame of 16 ms',
    limit: 1,
    rounds: 60,
    ours() {
      const latex = `y=x+${typed++ % 10}`;
      calculator.controller.dispatch({ type: 'set-item-latex', id: 'row-1', latex });
      void document.body.offsetHeight;
    },
    peer() {
      const end = performance.now() + FRAME;
      while (performance.now() < end);
    },
  },
];
