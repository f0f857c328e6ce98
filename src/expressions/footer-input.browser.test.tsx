/*
 * Types into the small math fields below an expression and checks where the focus goes and what
 * the model keeps. An evaluation is handed to the list by the test itself, because the kind of
 * footer depends on it. Most tests start from openFooter, which clicks the first such field; the
 * braille test opens its own list. The domain, probability, box plot and rule footers share one
 * table of cases for Escape and Enter.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { ExpressionState } from '#core/graphing-calc/json/expression';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import { closeList, openList } from './test-list';

afterEach(closeList);

const polar: EvaluationState = {
  expression_type: 'POLAR',
  domain_min_valid: true,
  domain_max_valid: true,
};

/** The second of three rows, with the cursor in its first field below the math. */
async function openFooter(expression: Partial<ExpressionState>, answer: EvaluationState) {
  // The rows above and below give the arrows and Enter somewhere to go, and they make the
  // expression under test row 2. The two options enable the probability and the rule footers.
  const list = openList(['x', { type: 'expression', ...expression }, 'x'], {
    distributions: true,
    clickableObjects: true,
  });
  // The answer has to come before the click, since the fields to click appear as a result of it.
  list.answer('2', answer);
  // Looks the fields up at each call, so elements that were replaced in the meantime are not kept.
  const fields = () => [
    ...list.row('2').querySelectorAll<HTMLElement>('.lmr-expression-bottom .lmr-math-field'),
  ];
  await userEvent.click(fields()[0]);
  // Tells the two ends apart by their location, 'min' or 'max'. A focus without a location gives
  // its type, such as 'expression', and no focus gives undefined.
  const getPlace = () => {
    const focus = list.controller.getFocusLocation();
    return focus && 'location' in focus ? focus.location : focus?.type;
  };
  return { ...list, fields, getPlace, item: () => list.get('expression', '2') };
}

test('the ends of a domain are typed, and arrows lead from one to the other and out', async () => {
  const { controller, fields, getPlace, item } = await openFooter(
    { latex: 'r=\\theta' },
    { ...polar, domain_min_number: 0, domain_max_number: 12 * Math.PI },
  );
  const { previousElementSibling: placeholder } = fields()[1];
  expect(placeholder?.textContent).toBe('12π');
  // Left moves the cursor between 1 and 2 and Right brings it back to the end, so the focus is
  // still in the first field. Only the next Right starts at the edge and leads on.
  await userEvent.keyboard('12{ArrowLeft}{ArrowRight}');
  expect(getPlace()).toBe('min');
  await userEvent.keyboard('{ArrowRight}5pi');
  expect(getPlace()).toBe('max');
  expect(item().polarDomain).toEqual({ min: '12', max: '5\\pi' });
  // The keys of the on-screen keypad do the same.
  for (let press = 0; press < 3; press++) {
    // The cursor stands after 5π: two presses pass π and 5, and the third starts at the left edge
    // and leads to the other end.
    controller.dispatch({ type: 'keypad/press-key', key: 'Left' });
  }
  expect(getPlace()).toBe('min');
  // Everything is selected now.
  await userEvent.keyboard('{Backspace}');
  expect(item().polarDomain.min).toBe('');
  await userEvent.keyboard('{ArrowUp}');
  expect(getPlace()).toBe('expression');
});

test.for<[name: string, Partial<ExpressionState>, EvaluationState]>([
  ['a domain', { latex: 'r=\\theta' }, polar],
  [
    'a probability',
    { latex: '\\operatorname{normaldist}\\left(\\right)', cdf: { show: true, min: '', max: '' } },
    { expression_type: 'X_OR_Y' },
  ],
  [
    'a box plot',
    { latex: '\\operatorname{boxplot}\\left(\\left[1,2\\right]\\right)' },
    { expression_type: 'BOXPLOT', viz_valids: { axisOffset: true, breadth: true } },
  ],
  [
    'a rule',
    {
      latex: 'y=x',
      clickableInfo: {
        enabled: true,
        description: '',
        rules: [{ id: '1', assignment: '', expression: '' }],
      },
    },
    { expression_type: 'X_OR_Y' },
  ],
])('Escape gives up the focus of %s, and Enter begins a new row', async ([, ...given]) => {
  // The name of the case serves the title alone, so it is skipped here.
  const { fields, getPlace, latexes, takeActions } = await openFooter(...given);
  await userEvent.keyboard('7');
  expect(fields()[0].textContent).toContain('7');
  await userEvent.keyboard('{Escape}');
  expect(getPlace()).toBeUndefined();
  expect(document.activeElement).toBe(document.body);
  await userEvent.click(fields()[0]);
  // Empties the record of actions, so that what is read next was caused by Enter alone.
  takeActions();
  await userEvent.keyboard('{Enter}');
  expect(takeActions()).toEqual([{ type: 'on-special-key-pressed', key: 'Enter' }]);
  expect(latexes()).toHaveLength(4);
});

test('arrows never leave the ends of a probability, nor Escape a domain in a list being edited', async () => {
  const { answer, controller, get, getPlace } = await openFooter(
    { latex: '\\operatorname{normaldist}\\left(\\right)', cdf: { show: true, min: '', max: '' } },
    { expression_type: 'X_OR_Y' },
  );
  // The first Right already starts at the end of the math, yet the focus stays, because these
  // fields name no neighbours.
  await userEvent.keyboard('1{ArrowRight}{ArrowRight}{ArrowUp}{ArrowDown}');
  expect(getPlace()).toBe('min');
  controller.dispatch({ type: 'set-item-latex', id: '2', latex: 'r=\\theta' });
  // The new formula needs an answer of its own before the domain can take the place of the
  // probability.
  answer('2', polar);
  controller.dispatch({ type: 'set-edit-list-mode', isEditListMode: true });
  const location = { type: 'domain-limit', id: '2', location: 'max' } as const;
  controller.dispatch({ type: 'set-focus-location', location });
  // While the list is being edited, Escape and Enter neither move the focus nor undo the typed 3.
  await userEvent.keyboard('3{Escape}{Enter}');
  expect([getPlace(), get('expression', '2').polarDomain.max]).toEqual(['max', '3']);
  await userEvent.keyboard('{ArrowDown}');
  // Down still leads out. The row below is read-only in this mode, so the focus location has
  // another type than usual.
  expect(controller.getFocusLocation()).toEqual({ type: 'readonly-expression', id: '3' });
});

test('in a braille mode, arrows leave a field of braille only at the ends of its text', async () => {
  const { answer, findAll, get } = openList(['r=\\theta'], { brailleMode: 'nemeth' });
  answer('1', polar);
  const inputs = findAll('.lmr-domain .lmr-braille-input') as HTMLInputElement[];
  expect(inputs.map((input) => input.getAttribute('aria-label'))).toEqual(['dmin', 'dmax']);
  await userEvent.click(inputs[0]);
  // In Nemeth braille # announces a number, so #12 is stored as 12. Left and Right end up behind
  // the last character without leaving the input; one more Right from there goes to the second
  // input.
  await userEvent.keyboard('#12{ArrowLeft}{ArrowRight}');
  expect(document.activeElement).toBe(inputs[0]);
  await userEvent.keyboard('{ArrowRight}#4');
  expect(get('expression', '1').polarDomain).toEqual({ min: '12', max: '4' });
});
