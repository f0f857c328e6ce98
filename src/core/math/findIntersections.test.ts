/*
 * Sends whole rows through a fresh Context and checks where the first row meets the others. The
 * answer comes as parallel lists for each branch of that row, which are zipped into points before
 * they are compared. The cases cover crossings, mere contacts, inequalities, vertical lines and
 * curves that coincide.
 */
import { expect, test } from 'vitest';
import { coordinate } from '#core/lib/label';
import { Context } from './context';
import { type Row, statementsOf } from './context/test-calculator';

function intersections(rows: readonly Row[]) {
  const viewState = {
    viewport: { xmin: -10, xmax: 10, ymin: -10, ymax: 10 },
    screen: { width: 400, height: 400 },
  };
  const statements = statementsOf(rows);
  // The first row has the id 1 and is the selected one, so the answer is read under that id.
  const answer = new Context().processChangeSet({ statements, viewState, intersectId: '1' });
  return answer.intersectionChanges['1'];
}

/** By branch of the first row: x, y and the number of the other row. */
type Meeting = [x: number, y: number, row: string];

// An empty inner list is a branch without meetings; an empty outer list means that no branches are
// reported. \sin(20x) has 127 zeros between -10 and 10, more than the 100 points that are allowed,
// so its branch stays empty.
test.for<[rows: string[], branches: Meeting[][]]>([
  [
    ['y=x^2', 'y=2'],
    [
      [
        [-Math.SQRT2, 2, '2'],
        [Math.SQRT2, 2, '2'],
      ],
    ],
  ],
  [['y=x^2', 'y=0'], [[[0, 0, '2']]]],
  // A tangent, but for rounding.
  [['y=x^2+x-2', 'y=5.4x-6.84'], [[[2.2, 5.04, '2']]]],
  [['y=(x-3)^6+x', 'y=x'], [[[3, 3, '2']]]],
  // Around 0 rounding makes the first one level.
  [
    ['y=1-\\cos x', 'y=x^3'],
    [
      [
        [0, 0, '2'],
        [0.490072638532, 0.117701329291, '2'],
      ],
    ],
  ],
  [
    ['x=y^2', 'y=x-2'],
    [
      [
        [1, -1, '2'],
        [4, 2, '2'],
      ],
    ],
  ],
  [
    ['y=x', '1<y<4-x'],
    [
      [
        [1, 1, '2'],
        [2, 2, '2'],
      ],
    ],
  ],
  [
    ['-1<y<x+1', 'y=3', 'x=2'],
    [
      [[2, -1, '3']],
      [
        [2, 3, '2'],
        [2, 3, '3'],
      ],
    ],
  ],
  // The line x = 0 is no function of x.
  [
    ['x(y-3)=0', 'x^2+y^2=25'],
    [
      [
        [-4, 3, '2'],
        [4, 3, '2'],
      ],
      [
        [0, -5, '2'],
        [0, 5, '2'],
      ],
    ],
  ],
  [
    ['y=x+1', 'x(y-3)=0'],
    [
      [
        [2, 3, '2'],
        [0, 1, '2'],
      ],
    ],
  ],
  [['y=x', 'r=2', 'x^4+y^4=1', '(t,1-t)'], [[]]],
  [['y=\\sin(20x)', 'y=0'], [[]]],
  // The same line, but for its rounding.
  [['y=\\frac{x}{3}+0.1', 'y=\\frac{10x+3}{30}'], [[]]],
  [['r=2', 'y=x'], []],
])('%j: the first meets the others here', ([rows, branches]) => {
  // Places are found numerically and may differ by rounding; the row ids must match exactly.
  const wanted = branches.map((points) =>
    points.map(([x, y, row]) => [expect.closeTo(x, 9), expect.closeTo(y, 9), row]),
  );
  const found = intersections(rows).map(({ x, y, intersects }) =>
    x.map((at, index) => [at, y[index], intersects[index]]),
  );
  expect(found).toEqual(wanted);
});

test('a line touches a wave where labels tell a multiple of π', () => {
  // The wave reaches -1 without crossing it, so no change of sign gives these points away. In view
  // are ±π and ±3π, about 9.42; ±5π lies outside.
  const [{ x }] = intersections(['y=\\cos x', 'y=-1']);
  expect(x.map((at) => coordinate(at, 20).string)).toEqual(['-3π', '-π', 'π', '3π']);
});
