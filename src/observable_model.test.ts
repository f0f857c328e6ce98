/*
 * Checks how the model stores values, tells observers and handles the specs that name them. Every
 * test starts with a fresh model and an empty list of calls, to which labelled observers append,
 * so one comparison covers who was told, about what and in which order. The last test goes through
 * the shim instead and gathers the models its observers receive.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ObservableModelShim } from '#lib/observable-model-shim';
import { ObservableModel } from '#observable_model';

let model: ObservableModel;
let calls: string[];
/**
 * Gives an observer that logs its label and the name it was told: note('a') told about x adds
 * 'a:x'.
 */
const note = (label: string) => (name: string) => void calls.push(`${label}:${name}`);
beforeEach(() => {
  model = new ObservableModel();
  calls = [];
});

test('an equal value is stored silently, another one is told with the old one kept', () => {
  const copy = { points: [1, 2] };
  model.setProperty('view', { points: [1, 2] });
  model.observe('view', note('a'));
  model.setProperty('view', copy);
  expect([calls, model.getOldProperty('view')]).toEqual([[], undefined]);
  // Identity matters here: toEqual would also accept the first object, which has the same content.
  expect(model.getProperty('view')).toBe(copy);
  model.setProperty('view', { points: [1] });
  expect([calls, model.getOldProperty('view')]).toEqual([['a:view'], copy]);
});

// The comparator's answer means "equal". While it says false, even 1 after 1 notifies, which makes
// two calls; once it says true, 2 is stored without a third.
test('a comparator decides in place of the deep comparison', () => {
  model.observe('x', note('a'));
  model.setPropertyComparator('x', () => false);
  model.setProperties({ x: 1 });
  model.setProperties({ x: 1 });
  model.setPropertyComparator('x', () => true);
  model.setProperties({ x: 2 });
  expect([calls, model.getProperty('x')]).toEqual([['a:x', 'a:x'], 2]);
});

test.for([
  ['.panel', ['b:x', 'b:y']],
  ['x', ['a:y', 'b:y']],
  ['x.panel', ['b:x', 'a:y', 'b:y']],
  ['x.other z.panel', ['a:x', 'b:x', 'a:y', 'b:y']],
  ['', ['a:x', 'b:x', 'a:y', 'b:y']],
] as const)('removing "%s" leaves %o', ([spec, left]) => {
  // Observer a sits in the namespace panel, b in none. Hence "x.panel" takes only a from x, a bare
  // "x" takes both, and the empty spec names nothing and removes nothing.
  model.observe('x.panel y.panel', note('a'));
  model.observe('x y', note('b'));
  model.unobserve(spec);
  model.notifyPropertyChange('x');
  model.notifyPropertyChange('y');
  expect(calls).toEqual(left);
});

// The double space splits into 'saved', '' and 'opened'. The empty entry throws after 'saved' was
// registered and before 'opened' is reached.
test('an entry without a name fails, and the entries before it stay', () => {
  expect(() => model.observeEvent('saved  opened', note('a'))).toThrow(
    'Must supply a property to observe',
  );
  expect(() => model.observe(undefined as never, note('a'))).toThrow('Must supply');
  model.unobserve(undefined as never);
  model.triggerEvent('saved');
  model.triggerEvent('opened');
  expect(calls).toEqual(['a:saved']);
});

test('an observer that is no function is refused with a warning, and the others are told', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  model.setProperty('x', 1);
  for (const register of ['observe', 'observeAndSync', 'observeEvent'] as const) {
    model[register]('x', 'note' as never);
  }
  expect(warn).toHaveBeenCalledTimes(3);
  model.observe('x', note('a'));
  model.notifyPropertyChange('x');
  model.triggerEvent('x');
  expect(calls).toEqual(['a:x']);
});

// The order counts. The first observer appends to the list being walked, then the second swaps in
// an emptied list, while the pass goes on over the old one and reaches both 'last' and 'added'.
test('an observer removed or added while the others are told is still told', () => {
  model.observe('x', () => {
    model.observe('x', note('added'));
  });
  model.observe('x', () => model.unobserve('x'));
  model.observe('x', note('last'));
  model.notifyPropertyChange('x');
  expect(calls).toEqual(['last:x', 'added:x']);
});

// Setting undefined notifies nobody but creates the property, and its existence is what counts.
// The name size was never set, so it stays silent.
test('observeAndSync tells at once what is already set, even if it is empty', () => {
  model.setProperty('title', undefined);
  model.observeAndSync('title.header size', note('a'));
  expect(calls).toEqual(['a:title']);
});

test('through the shim, observers get the inner model and the shim keeps the last value', () => {
  const shim = new ObservableModelShim() as ObservableModelShim & { target?: object };
  const models: unknown[] = [];
  const [first, equal] = [{ id: 1 }, { id: 1 }];
  shim.observe('target', (_, inner) => models.push(inner));
  shim.setProperty('target', first);
  shim.setProperty('target', equal);
  expect(models).toEqual([shim.model]);
  expect(shim.target).toBe(equal);
});
