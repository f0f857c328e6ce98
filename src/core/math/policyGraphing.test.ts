import { expect, test } from 'vitest';
import { GraphMode } from '#core/types/graphmode';
import { PolicyGraphing as flat, PolicyGraphing3D as spatial } from './policyGraphing';

test('sliders are offered for what has no meaning yet', () => {
  expect(flat.sliderVariables(['x', 'ans_2', 'tmp3', 'b', 'pi', 'constructor'])).toEqual([
    'b',
    'constructor',
  ]);
  // r is a coordinate beside theta, and a variable like any other without it.
  expect(flat.sliderVariables(['r', 'theta', 'a'])).toEqual(['a']);
  expect(flat.sliderVariables(['r', 'a'])).toEqual(['r', 'a']);
  expect(spatial.sliderVariables(['z', 'r', 'theta'])).toEqual(['r', 'theta']);
});

test('x and y can be sliders although no definition may take them', () => {
  const symbols = ['x', 'y', 'theta', 'ans_1', 'tmp0', 'sin', 'r', 't'];
  expect(symbols.filter((symbol) => flat.isValidSlider(symbol))).toEqual(['x', 'y', 'r', 't']);
  expect(symbols.filter((symbol) => !flat.assignmentForbidden(symbol))).toEqual([
    'ans_1',
    'r',
    't',
  ]);
});

test.for<[symbols: string[], implicit: boolean, inequality: boolean]>([
  [[], true, false],
  [['y'], true, true],
  [['a'], false, false],
  [['y', 'x'], true, true],
  [['theta', 'r'], true, true],
  [['x', 'r'], false, false],
  [['x', 'y', 'a'], false, false],
])('relations of %j', ([symbols, implicit, inequality]) => {
  expect(flat.validImplicitVariables(symbols)).toBe(implicit);
  expect(flat.validInequalityVariables(symbols)).toBe(inequality);
});

test.for<[symbol: string, dependencies: string[], mode: GraphMode]>([
  ['x', ['t'], GraphMode.X],
  ['f', ['y'], GraphMode.X],
  ['r', ['theta'], GraphMode.POLAR],
  ['r', ['t'], GraphMode.Y],
  ['y', ['x'], GraphMode.Y],
])('%s as a function of %j', ([symbol, dependencies, mode]) => {
  expect(flat.graphMode(symbol, dependencies)).toBe(mode);
});

test('a surface needs z as a function of x and y', () => {
  expect(spatial.graphMode('z', ['y', 'x'])).toBe(GraphMode.Z_3D);
  expect(spatial.graphMode('z', ['x', 't'])).toBe(GraphMode.NONE);
  expect(['zx', 'yx', 'zy', 'x'].map((pair) => spatial.implicitDependency([...pair]))).toEqual([
    'y',
    'z',
    'x',
    'z',
  ]);
});

test('the first column of a table is independent', () => {
  const symbols = ['x_1', 'y_a', 'y', 'y_1', 'ay_2', 'r', 'theta'];
  expect(symbols.filter((symbol) => flat.validFirstColumnVariable(symbol))).toEqual(['x_1', 'y_a']);
});
