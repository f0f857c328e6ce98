/** For tests: the list on the page, with a controller whose engine answers what the test says. */
import 'virtual:icons.css';
import '#styles/main.css';
import type { ItemState } from '#core/graphing-calc/json/state';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import { mountToNode, unmountFromNode } from '#lmrview';
import type { Action } from '#main/controller/actions';
import { makeCalculator } from '#main/controller/test-calculator';
import { monitor } from '#touchtracking';
import { ExpressionListView } from './list-view';

interface ListOptions {
  /** Of the calculator, in pixels. */
  size?: { width: number; height: number };
  [option: string]: unknown;
}

let close = () => {};

/** Expressions are given by their LaTeX and get the ids 1, 2, … */
export function openList(
  items: (string | Partial<ItemState>)[],
  { size = { width: 700, height: 600 }, ...options }: ListOptions = {},
) {
  closeList();
  const states = items.map((item, index) => ({
    type: 'expression',
    id: String(index + 1),
    color: '#c74440',
    ...(typeof item === 'string' ? { latex: item } : item),
  })) as ItemState[];
  const calculator = makeCalculator(states, { graphpaper: true, ...options });
  const { controller, grapher } = calculator;
  Object.assign(grapher.audioGraph, { agNavigator: { canTrace: () => false } });
  const host = document.body.appendChild(document.createElement('div'));
  host.className = 'lmr-calculator-api-container lmr-container';
  host.style.cssText = 'position: fixed; inset: 0; overflow: hidden; font-size: 16px';
  monitor(host);
  controller.dispatch({ type: 'ui/container-resized', size });
  const actions: Action[] = [];
  const { dispatch } = controller;
  controller.dispatch = (action) => {
    actions.push(action);
    dispatch(action);
  };
  const view = mountToNode(ExpressionListView, host, { controller: () => controller });
  controller.setRootElt(host);
  const unsubscribe = controller.subToChanges(() => view.update());
  close = () => {
    unsubscribe();
    unmountFromNode(host);
    host.remove();
  };

  /** Decides which rows are in view, as the calculator does on every frame. */
  const runFrame = () => {
    controller.updateRenderShellsAfterDispatch();
    dispatch({ type: 'tick', time: performance.now() });
  };
  runFrame();
  return {
    ...calculator,
    host,
    runFrame,
    find: (selector: string) => host.querySelector<HTMLElement>(selector)!,
    findAll: (selector: string) => [...host.querySelectorAll<HTMLElement>(selector)],
    row: (id: string) => host.querySelector<HTMLElement>(`[expr-id="${id}"]`)!,
    /** What was dispatched since the last look, without the moves of the focus. */
    takeActions: () => actions.splice(0).filter(({ type }) => !type.endsWith('focus-location')),
    latexes: () =>
      controller.getAllItemModels().map((item) => ('latex' in item ? item.latex : item.type)),
  };
}

export function closeList() {
  close();
  close = () => {};
}

/** What the engine answers for a slider. */
export function sliderState(latex: string, more: EvaluationState = {}): EvaluationState {
  const [assignment, value] = latex.split('=');
  return {
    assignment,
    is_slider: true,
    constant_value: Number(value),
    raw_slider_latex: latex,
    slider_min_valid: true,
    slider_max_valid: true,
    slider_step_valid: true,
    ...more,
  };
}
