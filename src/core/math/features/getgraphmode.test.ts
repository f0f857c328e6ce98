/*
 * Checks the graph mode of resolved statements, along with the line and the domain read from the
 * same concrete tree. Each test resolves its own statements and pairs raw and concrete trees by
 * index, under the policy of the plane or that of space.
 */
import { expect, test } from 'vitest';
import { DragMode } from '#core/lib/dragmode';
import { GraphMode } from '#core/types/graphmode';
import { MovablePoint, type OrderedPair } from '#parsenodes';
import { PolicyGraphing, PolicyGraphing3D } from '../policyGraphing';
import { resolveStatements } from '../test-statements';
import type { GraphInfo } from './getgraphinfo';

const everywhere = [-Infinity, Infinity];

// A line is its constant term, then its slope. A parametric one has such a pair for x and one for
// y, so (t,2t+1) gives [0,1] and [1,2].
test.for<
  [
    statement: string,
    mode: keyof typeof GraphMode,
    line?: GraphInfo['linearCoefficients'],
    domain?: number[],
  ]
>([
  ['y=2x+1', 'Y', [1, 2], everywhere],
  ['y=5', 'Y', [5, 0], everywhere],
  ['y=x^2', 'Y', undefined, everywhere],
  ['y=\\{1<x<3:2x\\}', 'Y', [0, 2], [1, 3]],
  ['x=3', 'X', [3, 0], everywhere],
  ['f(y)=y^2', 'X', undefined, everywhere],
  ['r=2', 'POLAR', [2, 0], everywhere],
  ['r(\\theta)=\\theta', 'POLAR', [0, 1], everywhere],
  [
    '(t,2t+1)',
    'PARAMETRIC',
    [
      [0, 1],
      [1, 2],
    ],
    everywhere,
  ],
  [
    '(1,2)',
    'XYPOINT',
    [
      [1, 0],
      [2, 0],
    ],
    everywhere,
  ],
  ['a=[1,2,3]x', 'Y', undefined, everywhere],
  ['a=[1,2,3]t', 'NONE', undefined, everywhere],
  ['x^2+y^2=1', 'IMPLICIT'],
  ['x>1', 'IMPLICIT', undefined, [1, Infinity]],
  ['a=3', 'NONE', [3, 0], everywhere],
  ['g(x,y)=xy', 'NONE'],
  ['x+y+a', 'NONE'],
])('%s draws %s', ([statement, mode, line, domain]) => {
  const { raw, concrete } = resolveStatements([statement]);
  const info = raw[0].getGraphInfo(PolicyGraphing, concrete[0]);
  expect(info.graphMode).toBe(GraphMode[mode]);
  expect(info.linearCoefficients).toEqual(line);
  expect(info.isLinear).toBe(line !== undefined);
  const bound = info.domainBound;
  // An unknown domain (two symbols) and an absent one (three) both count as undefined here.
  expect(bound?.type === 'known' ? bound.bounds : undefined).toEqual(domain);
});

test('a plot command draws unless it failed', () => {
  const { raw, concrete } = resolveStatements([
    '\\operatorname{polygon}((0,0),(1,0),(0,1))',
    '\\operatorname{polygon}(1,2)',
    '\\operatorname{boxplot}([1,2])',
  ]);
  const modes = raw.map((node, index) => node.getGraphMode(PolicyGraphing, concrete[index]));
  expect(modes).toEqual([GraphMode.POLYGONFILL, GraphMode.NONE, GraphMode.VISUALIZATION]);
});

// Numbers need two free symbols to make a surface; x alone draws nothing here, though it is a
// curve in the plane.
test('space has surfaces and curves of its own', () => {
  const modeOf = (statement: string) => {
    const { raw, concrete } = resolveStatements([statement]);
    return raw[0].getGraphMode(PolicyGraphing3D, concrete[0]);
  };
  expect(['z=x+y', 'xy', 'x'].map(modeOf)).toEqual([
    GraphMode.Z_3D,
    GraphMode.Z_3D,
    GraphMode.NONE,
  ]);
});

test('a point can be dragged when its item and its definition allow it', () => {
  const { raw, concrete } = resolveStatements(['(1,2)']);
  const strategy = ['1', '2'].map((inputString) => ({
    type: 'updateCoordinate' as const,
    inputString,
  }));
  const point = new MovablePoint((concrete[0] as OrderedPair).args, strategy, DragMode.X);
  // The raw tree holds the choice of the item and the concrete point its default. No choice and
  // AUTO both fall back to X, while NONE overrides it.
  const modeWith = (dragMode?: DragMode) => {
    raw[0].userData = { id: '1', dragMode };
    return raw[0].getGraphMode(PolicyGraphing, point);
  };
  expect(modeWith()).toBe(GraphMode.XYPOINT_MOVABLE);
  expect(modeWith(DragMode.AUTO)).toBe(GraphMode.XYPOINT_MOVABLE);
  expect(modeWith(DragMode.NONE)).toBe(GraphMode.XYPOINT);
});
