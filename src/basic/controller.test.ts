/*
 * Sends actions to the controller of the four-function and scientific calculators and reads back
 * results, lines, focus, undo steps and events. `make` fills the shared variables with a new
 * controller, settings model and event list before a test, and again where a test needs other
 * options. Answers of the engine arrive later, so results are polled for, while lines and focus
 * can be read right after a dispatch. The time of day stands still unless a test moves it, which
 * is how pauses in typing are made.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { repeatKey } from '#lib/held-key';
import { subscribe } from '#main/shared-clock-bus';
import { ObservableModel } from '#observable_model';
import { WorkerPool } from '#worker/workerpool';
import { BasicController, type BasicEvent, type BasicOptions } from './controller';

const ANS = '\\operatorname{ans}';

let controller: BasicController;
let settings: ObservableModel;
/** What the owner heard since the last look. */
let events: BasicEvent[];
beforeEach(() => {
  // The clock of the page goes on; only the time of day is set by the tests.
  vi.useFakeTimers({ toFake: ['Date'] });
  make();
});
afterEach(() => {
  controller.model.destroy();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** A calculator whose engine runs in the test itself. */
function make(options: Partial<BasicOptions> = {}) {
  // There is no controller before the first test. Later the model has often been destroyed by
  // `afterEach` already, so `destroy` must bear a second call. A model left running could still
  // report through the callback below, which pushes into whatever list `events` holds by then.
  controller?.model.destroy();
  settings = new ObservableModel();
  events = [];
  controller = new BasicController(
    {
      evaluationMode: 'scientific',
      language: 'en',
      brailleMode: 'none',
      ...options,
    } as BasicOptions,
    { workerPool: new WorkerPool(), settingsProxy: settings },
  );
  controller.onEventEmitted = (name) => events.push(name);
}

function setLines(...list: string[]) {
  // The ids follow the position, starting at "1", so tests can name lines directly and foresee the
  // next free id.
  const lines = list.map((latex, index) => ({ id: `${index + 1}`, latex }));
  const state = { expressions: { list: lines } };
  controller.dispatch({ type: 'set-state-from-api', state, opts: { allowUndo: false } });
}

const readLines = () =>
  controller.model.getPersistedState().expressions.list.map(({ latex }) => latex);
/**
 * Hands over the whole new content of a line, not a single key.
 */
const type = (latex: string, id = '1') => controller.dispatch({ type: 'update-latex', id, latex });
const undo = () => controller.dispatch({ type: 'undo', source: 'keyboard-shortcut' });
/**
 * Empties the list in place and returns what was in it.
 */
const takeEvents = () => events.splice(0);

// Results

interface Result {
  value?: unknown;
  shown: boolean;
  ans?: unknown;
  error?: true;
}
/**
 * `toEqual` treats a property that is undefined like a missing one. An expected result without
 * `value` therefore also demands that there is none.
 */
function readResults(): Result[] {
  const { model } = controller;
  return model.getExpressionOrder().map((id) => ({
    value: model.getExpressionValue(id),
    shown: model.shouldShowEvaluationForExpression(id),
    ans: model.getExpressionAns(id),
    error: model.getExpressionError(id) !== '' || undefined,
  }));
}

test('each line goes on from the value of the line above it', async () => {
  setLines(
    '2+3=',
    `${ANS}\\cdot2`,
    '[1,2,3]',
    `${ANS}+1`,
    '3',
    '0.5',
    '1+',
    '7',
    'f(x)=x+1',
    'f(4)',
    `${ANS}=`,
  );
  // The answer is that of the line directly above: 5 gives 5·2 = 10. A list is passed on as
  // "[...]". After "1+", which fails, and after the definition of f, which has no value, the next
  // line has no answer at all.
  await expect.poll(readResults).toEqual([
    { value: 5, shown: true },
    { value: 10, shown: true, ans: 5 },
    { value: [1, 2, 3], shown: true, ans: 10 },
    { value: [2, 3, 4], shown: true, ans: '[...]' },
    { value: 3, shown: false, ans: '[...]' },
    { value: 0.5, shown: true, ans: 3 },
    { shown: false, ans: 0.5, error: true },
    { value: 7, shown: false },
    { shown: false, ans: 7 },
    { value: 5, shown: true },
    { value: 5, shown: true, ans: 5 },
  ]);
});

test('the unit of angles and the kind of calculator decide what the engine makes of a line', async () => {
  setLines('\\sin\\left(90\\right)');
  controller.dispatch({ type: 'degrees' });
  await expect.poll(() => readResults()[0].value).toBe(1);
  expect(settings.getProperty('degreeMode')).toBe(true);
  // Sine and powers are errors in this kind of calculator, while the percent function, asked for
  // by option, gives 20% of 50 = 10.
  make({ evaluationMode: 'fourFunction', additionalFunctions: ['percent'] });
  setLines('\\sin\\left(90\\right)', '20\\%\\operatorname{of}50', '2^{3}');
  await expect
    .poll(() => readResults().map(({ error, value }) => error ?? value))
    .toEqual([true, 10, true]);
});

test('after its end a calculator hears no late answer', async () => {
  setLines('2+3');
  // The lines go out with the next frame.
  await new Promise((resolve) => subscribe(resolve));
  controller.model.destroy();
  takeEvents();
  // Only `Date` is faked, so this timer really waits and gives a late answer the time to arrive.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect([takeEvents(), readResults()[0].value]).toEqual([[], undefined]);
});

// Lines

test.for<[string, string[], focus: string, string[], nextFocus: string]>([
  ['opens a line below a line with math', ['1', '2'], '1', ['1', '', '2'], '3'],
  [
    'repeats a line that uses the answer',
    ['5', `${ANS}+1`, ''],
    '3',
    ['5', `${ANS}+1`, `${ANS}+1`, ''],
    '4',
  ],
  ['does nothing in another empty line', ['5', ''], '2', ['5', ''], '2'],
])('Enter %s', ([, lines, id, expected, nextFocus]) => {
  setLines(...lines);
  controller.dispatch({ type: 'focusin', id });
  controller.dispatch({ type: 'insert-blank-expression' });
  expect([readLines(), controller.model.getFocusedExpressionId()]).toEqual([expected, nextFocus]);
});

test('Backspace removes an empty line, but never the last one, and none while it is held', () => {
  setLines('', '1', '');
  const removeAt = (id: string) => {
    controller.dispatch({ type: 'focusin', id });
    controller.dispatch({ type: 'backspace-from-braille' });
    return [readLines().join(), controller.model.getFocusedExpressionId()];
  };
  // The same removal is tried first with the key held, when it must change nothing.
  repeatKey(() => removeAt('3'));
  expect(readLines()).toEqual(['', '1', '']);
  expect([removeAt('3'), removeAt('1'), removeAt('2')]).toEqual([
    [',1', '2'],
    ['1', '2'],
    ['1', '2'],
  ]);
  type('', '2');
  expect(removeAt('2')).toEqual(['', '2']);
});

test('a calculator for one expression never gets a second line', () => {
  make({ evaluationMode: 'singleExpressionScientific' });
  type('1');
  controller.dispatch({ type: 'focusin', id: '1' });
  // Neither Enter nor going on from the last line may add one.
  controller.dispatch({ type: 'insert-blank-expression' });
  controller.dispatch({ type: 'focus-next-expression' });
  expect(readLines()).toEqual(['1']);
});

test('states of hosts may have any ids, and what they lack is filled in', () => {
  const { model } = controller;
  model.setDegreeMode(true);
  // Ids that a plain object would find on its prototype, a duplicate, a missing one, and a number
  // beyond the exact integers (2^53 + 1).
  const ids = [undefined, '__proto__', 'a', '7', '3', 'a', '9007199254740993', 'constructor'];
  const list = ids.map((id, index) => ({ id, latex: `−${index}` }));
  model.setStateFromAPI(JSON.stringify({ expressions: { list: [null, ...list] } }));
  // The null entry and the second "a" are gone. The line without an id gets 8, one above the 7;
  // the huge number does not count for this. The minus sign of the host has become a hyphen.
  expect(model.getPersistedState().expressions.list.map(({ id, latex }) => id + latex)).toEqual([
    '8-0',
    '__proto__-1',
    'a-2',
    '7-3',
    '3-4',
    '9007199254740993-6',
    'constructor-7',
  ]);
  expect([model.generateObjectId(), model.getDegreeMode()]).toEqual(['9', true]);
  // Both texts are valid JSON but no records. The refusal must come before any change, so the
  // seven lines are still there afterwards.
  for (const text of ['5', 'null']) expect(() => model.setStateFromAPI(text)).toThrow('record');
  expect(readLines()).toHaveLength(7);
  // Unusable settings leave the degree mode alone, and a list without lines still yields one empty
  // line.
  for (const state of [{ settings: 'x' as never }, { expressions: { list: [] } }]) {
    model.setStateFromAPI(state);
    expect(readLines()).toEqual(['']);
    expect(model.getPersistedState().settings).toEqual({ degreeMode: true });
  }
});

test('braille that cannot be read stays when the focus leaves its line', () => {
  setLines('1', '2');
  const enter = (id: string, latex: string) => {
    controller.dispatch({ type: 'focusin', id });
    controller.dispatch({ type: 'update-latex-from-braille', id, latex, braille: 'typed' });
  };
  enter('1', '5');
  enter('2', '');
  controller.dispatch({ type: 'focusout', id: '2' });
  const { model } = controller;
  expect(['1', '2'].map((id) => model.getExpressionById(id).braille)).toEqual(['', 'typed']);
});

// Undo

test.for<[pauses: number[], afterUndo: string]>([
  [[0, 999, 999], ''],
  [[0, 500, 1000], '12'],
  [[0, 1000, 500], '1'],
])('typing with the pauses %j is undone to "%s"', ([pauses, afterUndo]) => {
  // Puts the empty state on the stack; without it there would be no step to go back to.
  controller.dispatch({ type: 'render' });
  for (const [index, pause] of pauses.entries()) {
    // Each pause counts from the previous typing, not from the start of the burst: 999 twice is
    // still one step. A pause of exactly 1000 starts a new one, so 0, 500, 1000 leaves "12" after
    // an undo.
    vi.setSystemTime(Date.now() + pause);
    type('123'.slice(0, index + 1));
  }
  undo();
  expect(readLines()).toEqual([afterUndo]);
  controller.dispatch({ type: 'redo', source: 'api' });
  expect(readLines()).toEqual(['123']);
});

test('what is typed right after an undo is a step of its own', () => {
  controller.dispatch({ type: 'render' });
  type('1');
  undo();
  // The clock has not moved since the "1". If undo did not reset the time of the last typing, this
  // would replace the empty state instead of following it.
  type('2');
  undo();
  expect(readLines()).toEqual(['']);
});

test('undoing the first typing keeps the focus, which came after that step', () => {
  controller.dispatch({ type: 'render' });
  // Focus alone makes no step, so the state on the stack has none. Undo takes it from what the
  // typing step recorded as the focus before the change.
  controller.dispatch({ type: 'focusin', id: '1' });
  type('1');
  undo();
  expect([readLines(), controller.model.getFocusedExpressionId()]).toEqual([[''], '1']);
});

test('undo and redo lead to the line of the change, wherever the user was before and since', () => {
  setLines('1', '2', '3');
  const edit = (id: string, change: () => void) => {
    controller.dispatch({ type: 'focusin', id });
    // A full pause keeps two edits from merging into one step.
    vi.setSystemTime(Date.now() + 1000);
    change();
  };
  edit('3', () => type('35', '3'));
  edit('1', () => controller.dispatch({ type: 'insert-blank-expression' }));
  edit('2', () => type('25', '2'));
  controller.dispatch({ type: 'focusin', id: '3' });
  const step = (name: 'undo' | 'redo') => {
    controller.dispatch({ type: name, source: 'keyboard-shortcut' });
    return controller.model.getFocusedExpressionId();
  };
  // Undo goes to the focus from before a change, so 2, 1, 3 are the edited lines in reverse. Redo
  // goes to the focus from after it, which for the inserted line is its own id, 4.
  expect([step('undo'), step('undo'), step('undo')]).toEqual(['2', '1', '3']);
  expect([step('redo'), step('redo'), step('redo')]).toEqual(['3', '4', '2']);
});

test('only the shortcut brings the focus back', () => {
  setLines('1', '2');
  controller.dispatch({ type: 'focusin', id: '2' });
  type('25', '2');
  vi.setSystemTime(Date.now() + 1000);
  type('256', '2');
  undo();
  expect(controller.model.getFocusedExpressionId()).toBe('2');
  controller.dispatch({ type: 'redo', source: 'button-tap' });
  expect(controller.model.getFocusedExpressionId()).toBeUndefined();
});

test('hosts hear of changes, and not of the way through the lines', () => {
  const hear = (...actions: Parameters<typeof controller.dispatch>) => {
    takeEvents();
    controller.dispatch(...actions);
    return takeEvents().join();
  };
  // The first action finds an empty stack, so the initial state itself is recorded as a change.
  expect(hear({ type: 'render' })).toBe('render,change');
  expect(hear({ type: 'focusin', id: '1' })).toBe('render');
  const typed = { type: 'update-latex-from-braille', id: '1', latex: '2', braille: '#2' } as const;
  expect(hear(typed)).toBe('render,change');
  // Leaving the line drops its braille, but the comparison ignores braille wherever there is math.
  expect(hear({ type: 'focusout', id: '1' })).toBe('render');
  expect(hear({ type: 'toggle-fraction-evaluation', id: '1' })).toBe('render,change');
  expect(hear({ type: 'set-blank', opts: { allowUndo: true } })).toBe('render,change');
  expect(hear({ type: 'undo', source: 'api' })).toBe('render,change');
  // A size that is no number is ignored, whereas the text "18" arrives in the settings as a
  // number.
  expect(hear({ type: 'update-font-size', size: 'abc' })).toBe('render');
  expect(hear({ type: 'update-font-size', size: '18' })).toBe('render');
  expect(settings.getProperty('fontSize')).toBe(18);
  controller.dispatch({ type: 'update-options', options: { restrictedEditing: true } });
  // There is a step to redo, but restricted editing blocks it: the "2" brought back by the undo
  // stays.
  expect(hear({ type: 'redo', source: 'api' })).toBe('render');
  expect(readLines()).toEqual(['2']);
});

test('languages and braille codes that are not there are refused', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  // The casts get a braille mode past the type checker that a host without types could pass.
  make({ brailleMode: 'braille' as 'ueb', language: 'tlh' });
  expect([controller.getBrailleMode(), controller.getLanguage()]).toEqual(['none', 'en']);
  expect(warn.mock.calls.flat()).toEqual([
    "Translation for 'tlh' isn't currently available. Using 'en' instead.",
    "Valid Braille modes are 'nemeth', 'none', and 'ueb'. You passed 'braille'.",
  ]);
});
