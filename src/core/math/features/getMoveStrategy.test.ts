/*
 * Checks which typed number or slider a drag changes, for points and for images. The analyses are
 * written by hand and the frame is resolved once for all tests, so a test only parses its
 * statement, makes the concrete tree and asks the raw tree for a strategy. Entries are flattened
 * to short strings that a table row can state.
 */
import { expect, test } from 'vitest';
import { type Expression, Image } from '#parsenodes';
import { parse } from '#parser';
import type { EvaluationState, MoveStrategyEntry } from '../evaluation-state-record';
import { rehydrateCompiledFunction } from '../functions';
import { PolicyGraphing } from '../policyGraphing';
import { resolveStatements } from '../test-statements';

function slider(assignment: string, isValid = true): { evaluationState: EvaluationState } {
  return { evaluationState: { assignment, is_slidable: isValid, constant_value: 2 } };
}

/** Sliders a, b and c, all at 2; the limits of c are invalid. P is a point. */
const analyses = new Map([
  ['id-a', slider('a')],
  ['id-b', slider('b')],
  ['id-c', slider('c', false)],
  ['id-P', { evaluationState: { assignment: 'P' } }],
]);
const { frame } = resolveStatements(['a=2', 'b=2', 'c=2', 'P=(1,2)']);

function strategyOf(statement: string) {
  const raw = parse(statement);
  const tree = raw.getConcreteTree(PolicyGraphing, frame);
  const strategy = raw.getMoveStrategy(PolicyGraphing, frame, tree, analyses);
  return { strategy, mode: strategy && raw.getDefaultDragMode(strategy) };
}

/** Writes an entry as the number it changes, the slider it moves and how, or "none". */
function describe(entry: MoveStrategyEntry): string {
  if (entry.type === 'updateSlider') return `${entry.id} ${entry.coefficients}`;
  return entry.type === 'updateCoordinate' ? entry.inputString : entry.type;
}

// The two numbers of a slider are -offset/slope and 1/slope: 2a+1 gives -1/2 and 1/2, so a drag to
// 5 puts a at 2. In a+b the later symbol b is taken while a counts as 2, hence -2 and 1; a is then
// blocked for the second coordinate.
test.for<[statement: string, entries: string[] | undefined, mode?: string]>([
  // What was typed as a number moves by default only in a definition.
  ['(-2,3)', ['-2', '3'], 'NONE'],
  ['Q=(-2,3)', ['-2', '3'], 'XY'],
  ['(a,b)', ['id-a 0,1', 'id-b 0,1'], 'XY'],
  ['(2a+1,3)', ['id-a -0.5,0.5', '3'], 'X'],
  ['(ab,5)', ['id-b 0,0.5', '5'], 'X'],
  // One slider can't follow both coordinates.
  ['(a,a)', ['id-a 0,1', 'none'], 'X'],
  ['(a+b,a)', ['id-b -2,1', 'none'], 'X'],
  ['(a^2,a)', ['none', 'id-a 0,1'], 'Y'],
  ['(c,b)', ['none', 'id-b 0,1'], 'Y'],
  ['(x,1)', undefined],
  ['(c,c+1)', undefined],
  // There is no code for a list that holds a distribution.
  ['(\\operatorname{length}(a,\\operatorname{normaldist}()),a^2)', undefined],
  ['[(1,2),(3,4)]', undefined],
])('%s is dragged by %j', ([statement, entries, mode]) => {
  const { strategy, mode: found } = strategyOf(statement);
  expect(strategy?.map(describe)).toEqual(entries);
  expect(found).toBe(mode);
});

test('a point on a curve follows its slider', () => {
  const { strategy } = strategyOf('(\\cos(a),a^2)');
  expect(strategy).toMatchObject([
    { type: 'updateSliderNonlinear', id: 'id-a', initialValue: 2, inputString: '\\cos(a)' },
    { type: 'none', inputString: 'a^2' },
  ]);
  // structuredClone throws on a function, so this passes only while the strategy holds none.
  // Rehydrating brings fn back, and at 0 it gives cos 0 = 1 and 0^2 = 0.
  const [entry] = structuredClone(strategy!);
  if (entry.type !== 'updateSliderNonlinear') return;
  rehydrateCompiledFunction(entry.compiled);
  expect(entry.compiled.fn(0)).toEqual([1, 0]);
});

test('the centre of an image takes its sliders before the size does', () => {
  const imageOf = (center: string, width: string, height: string) => {
    const [c, w, h, one] = [center, width, height, '1'].map((text) => parse(text) as Expression);
    return new Image({ center: c, width: w, height: h, radianAngle: one, opacity: one });
  };
  const strategyOfImage = (image: Image) => {
    const tree = image.getConcreteTree(PolicyGraphing, frame);
    return image.getMoveStrategy(PolicyGraphing, frame, tree, analyses)?.map(describe);
  };
  // The entries stand as width, height, x, y, though x is matched first: a goes to the centre, and
  // the width that names it too gets none.
  expect(strategyOfImage(imageOf('(a,2)', 'a', 'b'))).toEqual([
    'none',
    'id-b 0,1',
    'id-a 0,1',
    '2',
  ]);
  expect(strategyOfImage(imageOf('(a,2)', '[1,2]', 'b'))).toBeUndefined();

  // A centre given by name has no coordinates to drag; only the id of its definition is noted.
  const atPoint = imageOf('P', '4', 'c');
  expect(strategyOfImage(atPoint)).toEqual(['4', 'none', 'none', 'none']);
  expect(atPoint.parts.center.referencedStatementId).toBe('id-P');
});
