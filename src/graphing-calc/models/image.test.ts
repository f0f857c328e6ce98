/*
 * Checks the states that an image derives from its fields and from the engine's answers: the undo
 * state during a drag, the error message and whether handles are shown. The tests change the model
 * through actions or give answers by id, then read the cached states that the image's update
 * leaves behind.
 */
import { expect, test } from 'vitest';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import * as Image from './image';
import * as List from './list';
import { TestController } from './test-controller';

test('a drag on the graph paper is one undo step', () => {
  const controller = new TestController([{ type: 'image', id: '1' }]);
  const image = controller.get('image', '1');
  const before = image.cachedUndoRedoDiffState;
  controller.act(image, () => Image.setIsDraggingOnGrapher(image, true));
  controller.act(image, () => Image.setMathAttribute(image, 'width', '12'));
  // During the drag the undo state takes centre and size from before it, so the new width stays
  // out until the drag ends.
  expect(image.cachedUndoRedoDiffState).toEqual(before);
  controller.act(image, () => Image.setIsDraggingOnGrapher(image, false));
  expect(image.cachedUndoRedoDiffState).toMatchObject({ width: '12' });
});

test('the error shown is that of the first rejected input', () => {
  const controller = new TestController([{ type: 'image', id: '1' }]);
  controller.answer('1', { errorMap: { width: true, center: true } });
  // The order of the model's own table of inputs decides, not that of the answer, and there the
  // centre comes before the width.
  expect(controller.get('image', '1').error).toBe('graphing-calculator-error-image-invalid-center');
  controller.answer('1', { errorMap: {} });
  expect(controller.get('image', '1').error).toBeUndefined();
});

test('a selected image shows handles unless it is dragged by a point', () => {
  const controller = new TestController([
    { type: 'image', id: '1', center: 'C', draggable: true },
    { type: 'expression', id: '2', latex: 'C=(1,2)' },
  ]);
  const image = controller.get('image', '1');
  const point = {
    assignment: 'C',
    expression_type: 'SINGLE_POINT',
    move_strategy: [{ type: 'updateCoordinate' }, { type: 'updateCoordinate' }],
  } as EvaluationState;
  List.setSelected(controller.list, image);
  Image.setLoadStatus(image, 'loaded');
  controller.answer('1', { center_reference_id: '2', center_reference_symbol: 'C' });
  expect(image.cachedParsableState?.showPoints).toBe(true);
  controller.answer('2', point);
  // The image works out its handles in its own update from what it finds in expression 2, so it is
  // updated once more after that expression's answer.
  controller.update();
  expect(image.cachedParsableState?.showPoints).toBe(false);
});
