/** Undo and redo lead over the very states from before, however the user got there. */
import { expect, test } from 'vitest';
import type { ItemState } from '#core/graphing-calc/json/state';
import type { Action } from '#main/controller/actions';
import { makeEvaluatedCalculator } from '#main/test-evaluated-calculator';

/**
 * The state is shared by both tests and starts the same on every run, so a failing round can be
 * repeated; one more draw anywhere changes all that follow. It must not be 0, which would stay 0.
 * The first draw is 1 * 48271 = 48271, and `below(2)` makes 1 of it, so the first slider gets 'b'
 * as its minimum.
 */
let random = 1;
function below(limit: number): number {
  random = (random * 48271) % 2147483647;
  return random % limit;
}
const pick = <T>(list: readonly T[]): T => list[below(list.length)];

const texts = [
  '',
  '',
  'a=',
  'a=1',
  'a=12',
  'a=-3',
  'a=2.5',
  'b=3',
  'b=7',
  'y=ax',
  '(1,2)',
  'r=\\theta',
];
const limits = ['0', '5', 'b', '\\pi', ''];
const keys = ['Enter', 'Backspace', 'Delete', 'Up', 'Down'];

function open() {
  const { controller, evaluator, load } = makeEvaluatedCalculator();
  const slider = {
    hardMin: true,
    min: pick(['0', 'b']),
    hardMax: true,
    max: pick(limits),
    step: pick(limits),
  };
  const rows: object[] = [
    { type: 'expression', latex: 'a=1', slider },
    { type: 'expression', latex: 'b=3' },
    { type: 'folder', title: 'folder' },
    { type: 'expression', latex: 'y=x', folderId: '3', hidden: true, lineWidth: '4' },
    { type: 'expression', latex: '(1,2)', label: 'P', showLabel: true },
  ];
  // Ids follow the order of the rows: the folder is third and gets '3', which the `folderId` of
  // the fourth row names. The second test counts on '2' for `b=3`.
  const list = rows.map((row, index) => ({ ...row, id: `${index + 1}` }) as ItemState);
  load({ version: 9, randomSeed: 'a', graph: {}, expressions: { list } });
  const read = () => {
    for (let answer = 0; answer < 4; answer++) evaluator.tick();
    return JSON.stringify(controller.getState().expressions.list);
  };
  return { controller, read };
}

/** One deed of the user, who types now and then and has the focus there. */
function makeActions({ controller }: ReturnType<typeof open>): Action[] {
  const { id, type } = pick(controller.getAllItemModels());
  const location = { type: 'expression', id } as const;
  const focus: Action = { type: 'set-focus-location', location };
  const typing = Array.from({ length: 3 }, (): Action => {
    return { type: 'set-item-latex', id, latex: pick(texts) };
  });
  const others: Action[] = [
    { type: 'set-focus-location' },
    { type: 'on-special-key-pressed', key: pick(keys) },
    { type: 'set-slider-maxlatex', id, latex: pick(limits) },
    { type: 'set-item-linewidth', id, lineWidth: pick(['', '3']) },
    { type: 'set-item-lines', id, lines: below(2) > 0 },
    { type: 'toggle-item-hidden', id },
  ];
  // An expression gets the focus and three texts in half of the cases. Other items, such as the
  // folder, get a single action from `others`.
  return type === 'expression' && below(2) > 0 ? [focus, ...typing] : [pick(others)];
}

test('undo and redo go back and forth over the states from before', () => {
  for (let round = 0; round < 30; round++) {
    const calculator = open();
    const { controller, read } = calculator;
    const states = [read()];
    for (let deed = 0; deed < 20; deed++) {
      for (const action of makeActions(calculator)) {
        controller.dispatch(action);
        const state = read();
        // An action that changes nothing makes no step, so it must not add a state either, or `at`
        // would no longer match the history. At most 20 * 4 = 80 actions come together, fewer than
        // the 200 steps that the history holds, so none is dropped.
        if (state !== states.at(-1)) states.push(state);
      }
    }
    let at = states.length - 1;
    for (let step = 0; step < 40; step++) {
      // Away from the oldest state two of three draws undo; at the oldest only redo is tried.
      const type = at > 0 && below(3) > 0 ? 'undo' : 'redo';
      if (type === 'redo' && !controller.canRedo()) continue;
      controller.dispatch({ type });
      at += type === 'undo' ? -1 : 1;
      expect(read(), `${type} in round ${round}`).toBe(states[at]);
    }
  }
});

test('a row that comes back while it fades out is computed again', () => {
  const { controller, read } = open();
  read();
  // The row still counts as an item while it fades. Undo first removes it for good and commits
  // that as a step, then goes back over this step, so the row returns and needs a new answer from
  // the engine.
  controller.itemsFadingOut.add(controller.getItemModel('2')!);
  controller.dispatch({ type: 'undo' });
  read();
  expect(controller.getItemModel('2')).toMatchObject({ latex: 'b=3', sliderExists: true });
});
