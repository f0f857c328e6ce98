/** A graphing calculator without anything to see: it evaluates, also where there is no page. */
import type { ConfigOptions } from '#graphing-calc/json/config-options';
import GraphingController from '#main/controller';
import type { SetStateOptions } from '#main/controller/actions';
import { Evaluator, type EvaluatorConfig } from '#main/evaluator';
import { GraphSettings } from '#main/graph_settings';
import { emptyBounds, type GraphpaperBounds } from '#main/graphpaper-bounds';
import { ObservableModel } from '#observable_model';
import type { WorkerPool } from '#worker/workerpool';

export class HeadlessCalc {
  readonly controller: GraphingController;
  readonly evaluator: Evaluator;
  /** Always empty: code written for a calculator on the screen finds what it reads. */
  readonly graphpaperBounds = new ObservableModel<GraphpaperBounds>();

  constructor(workerPool: WorkerPool, options: ConfigOptions) {
    const settings = new GraphSettings();
    settings.config.setProperties(options);
    this.controller = new GraphingController(settings);
    this.evaluator = new Evaluator(workerPool);
    this.controller.setEvaluator(this.evaluator);
    this.evaluator.readEvaluatorConfig = () => getEvaluatorConfig(settings);
    this.evaluator.onEvaluatorResults = ({ evaluationStates: changes, timing }) =>
      this.controller.dispatch({ type: 'on-evaluator-changes', changes, timing });
    this.graphpaperBounds.setProperties(emptyBounds());
    this.setBlank();
  }

  setBlank(opts?: SetStateOptions) {
    this.controller.dispatch({ type: 'set-blank', opts });
  }

  tick() {
    this.evaluator.tick();
  }

  destroy() {
    this.evaluator.destroy();
  }
}

/** What every graphing calculator tells the engine with its statements. */
export function getEvaluatorConfig({ randomSeed, degreeMode, config }: GraphSettings) {
  // Hosts give anything for a truth value, and not all of it can go to a thread.
  const isOn = (name: keyof ConfigOptions) => Boolean(config.getProperty(name));
  return {
    evaluationMode: 'graphing',
    globalRandomSeed: randomSeed,
    degreeMode,
    restrictedFunctions: isOn('restrictedFunctions'),
    distributions: isOn('distributions'),
    pointsOfInterest: isOn('pointsOfInterest'),
    plotSingleVariableImplicitEquations: isOn('plotSingleVariableImplicitEquations'),
    plotImplicits: isOn('plotImplicits'),
    plotInequalities: isOn('plotInequalities'),
    sliders: isOn('sliders'),
  } satisfies EvaluatorConfig;
}
