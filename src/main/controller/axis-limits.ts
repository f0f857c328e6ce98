/** Turns what the user types for the limits and steps of the axes into the viewport. */
import evaluateSingleExpression from '#core/math/evaluate-single-expression';
import type { Grapher } from '#graphing/grapher';
import { Viewport } from '#graphing/viewport';
import type GraphingController from '#main/controller';
import type { AxisLimit } from './actions';

type Bound = Exclude<AxisLimit, 'xstep' | 'ystep'>;

const opposites = { xmin: 'xmax', xmax: 'xmin', ymin: 'ymax', ymax: 'ymin' } as const;

/** A text that gives no possible limit stays on the screen and changes nothing else. */
export function setAxisLimitLatex(controller: GraphingController, limit: AxisLimit, latex: string) {
  const { grapher, graphSettings, settingsViewModel: earlier } = controller;
  controller.settingsViewModel = {
    limitLatex: { ...earlier.limitLatex, [limit]: latex },
    typedLimits: [...(earlier.typedLimits ?? []), limit],
  };
  if (limit === 'xstep' || limit === 'ystep') {
    const step = latex === '' ? 0 : evaluateSingleExpression(latex, controller.isDegreeMode());
    if (!(step >= 0) || step === Number.POSITIVE_INFINITY) return;
    graphSettings.setProperty(limit === 'xstep' ? 'xAxisStep' : 'yAxisStep', step);
  } else if (!grapher || !showBound(controller, grapher, limit)) {
    return;
  }
  grapher?.setUserRequestedViewport(grapher.getCurrentViewport());
}

/** Tells whether the viewport is a possible one. */
function showBound(controller: GraphingController, grapher: Grapher, bound: Bound): boolean {
  const { settingsViewModel, graphSettings } = controller;
  const current = grapher.getCurrentViewport();
  const read = (name: Bound) =>
    evaluateSingleExpression(settingsViewModel.limitLatex[name], controller.isDegreeMode());
  const changed = { ...current, [bound]: read(bound) };
  // A shown text is rounded. Only one that the user typed means just what it says.
  const opposite = opposites[bound];
  if (settingsViewModel.typedLimits?.includes(opposite)) changed[opposite] = read(opposite);
  const viewport = Viewport.fromObject(changed);
  if (!viewport.isValid()) return false;
  grapher.viewportController.setViewport(viewport);
  graphSettings.setProperty('lastChangedAxis', bound.startsWith('x') ? 'x' : 'y');
  return true;
}
