/** Finds the texts that give no limit or step for the axes of the graph paper. */
import evaluateSingleExpression from '#core/math/evaluate-single-expression';
import { Viewport } from '#graphing/viewport';
import type { AxisLimit } from '#main/controller/actions';

/** Bounds that make no range are wrong together, unless one of them is no number at all. */
export function findInvalidLimits(
  latex: Readonly<Record<AxisLimit, string>>,
  degreeMode: boolean,
): Record<AxisLimit, boolean> {
  const read = (limit: AxisLimit) => evaluateSingleExpression(latex[limit], degreeMode);
  const [xmin, xmax, ymin, ymax] = [read('xmin'), read('xmax'), read('ymin'), read('ymax')];
  const viewport = new Viewport(xmin, xmax, ymin, ymax);
  const isBoundWrong = (bound: number, partner: number, isRangeValid: boolean) =>
    !Number.isFinite(bound) || (Number.isFinite(partner) && !isRangeValid);
  const isStepWrong = (limit: 'xstep' | 'ystep') => {
    const step = latex[limit] === '' ? 0 : read(limit);
    return !Number.isFinite(step) || step < 0;
  };
  return {
    xmin: isBoundWrong(xmin, xmax, viewport.isXValid()),
    xmax: isBoundWrong(xmax, xmin, viewport.isXValid()),
    ymin: isBoundWrong(ymin, ymax, viewport.isYValid()),
    ymax: isBoundWrong(ymax, ymin, viewport.isYValid()),
    xstep: isStepWrong('xstep'),
    ystep: isStepWrong('ystep'),
  };
}
