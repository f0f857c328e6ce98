/** For tests: a controller with the real engine, which answers on each tick. The graph paper only takes notes. */
import type { GraphState } from '#core/graphing-calc/json/state';
import type { ChangeSet } from '#core/math/change-set';
import { Context } from '#core/math/context';
import type { Grapher } from '#graphing/grapher';
import GraphingController from '#main/controller';
import { FakeGrapher } from '#main/controller/test-calculator';
import { Evaluator } from '#main/evaluator';
import { GraphSettings } from '#main/graph_settings';

const options = { expressions: true, sliders: true, colors: {}, brailleMode: 'none' } as const;

/**
 * The engine runs in the same thread, so a change set is answered within the call that sends it
 * and tests need not wait for a worker.
 */
export function makeEvaluatedCalculator(screen = { width: 20, height: 20 }) {
  const settings = new GraphSettings();
  settings.config.setProperties(options);
  const controller = new GraphingController(settings);
  const grapher = new FakeGrapher(settings);
  const evaluator = new Evaluator();
  const context = new Context();
  const { workerPoolConnection: connection } = evaluator;
  // Replaces the way to the worker pool: the message goes straight to the context, and its result
  // is handed to onResponse before sendMessage returns.
  connection.sendMessage = (message) => {
    // Copied both ways, as between threads.
    const payload = context.processChangeSet(structuredClone(message as ChangeSet));
    connection.onResponse({ type: 'processChangeSet', payload: structuredClone(payload) });
  };
  // Called for the state of the moment, so it reads settings and controller anew; the viewport is
  // spread into a new object, and later changes to the fields of the grapher's own do not reach a
  // config already given out.
  evaluator.readEvaluatorConfig = () => ({
    degreeMode: settings.degreeMode,
    viewState: { viewport: { ...grapher.viewport }, screen },
    intersectId: controller.getIntersectId(),
  });
  // Each result becomes two actions, the graph data first, so it has been dispatched by the time
  // the evaluation states follow.
  evaluator.onEvaluatorResults = ({ evaluationStates: changes, graphData, timing }) => {
    controller.dispatch({ type: 'process-graph-data', graphData });
    controller.dispatch({ type: 'on-evaluator-changes', changes, timing });
  };
  // The evaluator is handed over only after its hooks are replaced; nothing the controller asks of
  // it can then go past them.
  controller.setEvaluator(evaluator);
  controller.setGrapher(grapher as unknown as Grapher);
  controller.initStateStack();
  const load = (state: GraphState, allowUndo = false) =>
    controller.dispatch({ type: 'set-state', state, opts: { allowUndo } });
  return { controller, evaluator, grapher, load };
}
