/*
 * Checks how the text of a point's label, its visibility and its editable mode depend on each
 * other. `openPoint` makes one row that is a single point, and `getLabel` reads the three values
 * from the model after each step. Input goes through real keys and clicks, so the focus and the
 * computed styles count too.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { closeList, openList } from './test-list';

afterEach(closeList);

function openPoint() {
  const list = openList(['\\left(1,2\\right)']);
  list.answer('1', { expression_type: 'SINGLE_POINT', is_graphable: true });
  const getLabel = () => {
    const { label, showLabel, editableLabelMode } = list.get('expression', '1');
    return { label, showLabel, editableLabelMode };
  };
  return { ...list, getLabel };
}

test('typing a label shows it, and erasing it hides it', async () => {
  const { find, getLabel } = openPoint();
  const input = () => find('.lmr-label-input') as HTMLInputElement;
  // An empty, hidden label takes no pointer, yet the Tab below still reaches it.
  expect(getComputedStyle(input()).pointerEvents).toBe('none');
  find('.lmr-label-container [role="checkbox"]').focus();
  await userEvent.keyboard('{Tab}Ab');
  expect(getLabel()).toMatchObject({ label: 'Ab', showLabel: true });
  await userEvent.keyboard('{Backspace}{Backspace}');
  expect(getLabel()).toMatchObject({ label: '', showLabel: false });
  // Shown by the box, it is the coordinates of the point.
  await userEvent.click(find('.lmr-checkbox-label'));
  expect(getLabel()).toMatchObject({ label: '', showLabel: true });
  // The text is still empty, but a shown label makes the field usable again.
  expect(getComputedStyle(input()).pointerEvents).toBe('auto');
});

test('an editable label is math or text, until the label is hidden', async () => {
  const { controller, find, findAll, getLabel } = openPoint();
  controller.dispatch({ type: 'set-item-showlabel', id: '1', showLabel: true });
  controller.dispatch({ type: 'set-item-label', id: '1', label: '3' });
  const mode = { type: 'set-item-editable-label-mode', id: '1' } as const;
  controller.dispatch({ ...mode, editableLabelMode: 'MATH' });
  const pressed = () => findAll('[aria-pressed="true"]').map((option) => option.textContent);
  expect(pressed()).toEqual(['Editable Math']);
  await userEvent.click(findAll('.lmr-toggle-option')[1]);
  expect(pressed()).toEqual(['Editable Text']);
  // The text '3' does not survive the changes of mode.
  expect(getLabel()).toEqual({ label: '', showLabel: true, editableLabelMode: 'TEXT' });
  await userEvent.click(find('.lmr-checkbox-label'));
  // Hiding the label also ends the editable mode, which brings the text field back in place of the
  // two options.
  expect(getLabel()).toMatchObject({ showLabel: false, editableLabelMode: 'NONE' });
  expect(find('.lmr-label-input')).not.toBeNull();
});
