/** Graphs, against plain loops that call the same compiled functions as often. */
import { compile } from 'mathjs';
import { Context } from '#core/math/context';
import { statementsOf } from '#core/math/context/test-calculator';
import type { CompiledFunction } from '#core/math/functions';
import { sampleImplicit } from '#core/math/implicit-plotter';
import { PolicyGraphing } from '#core/math/policyGraphing';
import type { BenchLine } from './bench';

const screen = { width: 1000, height: 1000 };
let moves = 0;

/** A calculator with one statement, which is drawn anew at each call because the view moves. */
function drawing(latex: string): () => void {
  const context = new Context();
  context.processChangeSet({ statements: statementsOf([latex]) });
  return () => {
    const offset = (moves++ % 100) / 100;
    const viewport = { xmin: offset - 10, xmax: offset + 10, ymin: -10, ymax: 10 };
    context.processChangeSet({ viewState: { viewport, screen } });
  };
}
