/*
 * Builds frames for several sets of options and compares which of a few sample names they contain.
 * A second test hands three of the builders a constant and checks that it ousts the built-in one.
 * The frames are made from the real tables of functions and constants, so a change to the lists of
 * a calculator shows up here.
 */
import { expect, test } from 'vitest';
import { Constant } from '#parsenodes';
import type { FrameOptions } from './frame-builder';
import * as fourFunction from './frameFourFunction';
import * as graphing from './frameGraphing';
import * as scientific from './frameScientific';
import * as singleExpression from './frameSingleExpressionScientific';

/**
 * The filter below keeps this order, so the expected strings must list their names in it. The
 * matrix name det is expected in no row.
 */
const names = ['pi', 'tau', 'sqrt', 'sin', 'csc', 'round', 'mad', 'distance', 'random', 'det'];

test.for<
  [kind: string, builder: Pick<typeof graphing, 'getFrame'>, options: FrameOptions, offered: string]
>([
  ['graphing', graphing, {}, 'pi tau sqrt sin csc round mad distance random'],
  ['restricted', graphing, { restrictedFunctions: true }, 'pi tau sqrt sin round random'],
  [
    'restricted with geometry',
    graphing,
    { restrictedFunctions: true, forceEnableGeometryFunctions: true },
    'pi tau sqrt sin round distance random',
  ],
  ['plain', graphing, { distributions: false }, 'pi tau sqrt sin csc round mad distance'],
  ['scientific', scientific, {}, 'pi sqrt sin round'],
  ['reciprocal', scientific, { replaceRoundWithReciprocal: true }, 'pi sqrt sin'],
  ['single line', singleExpression, {}, 'pi sqrt sin'],
  ['four functions', fourFunction, {}, ''],
  ['four functions and a root', fourFunction, { additionalFunctions: ['sqrt'] }, 'sqrt'],
])('a %s calculator offers its functions', ([, { getFrame }, options, offered]) => {
  const frame = getFrame(options);
  expect(names.filter((name) => frame.has(name)).join(' ')).toBe(offered);
});

test('the settings of a calculator take the place of constants', () => {
  const trigAngleMultiplier = new Constant(Math.PI / 180);
  for (const { getFrame } of [graphing, scientific, singleExpression]) {
    expect(getFrame({ trigAngleMultiplier }).get('trigAngleMultiplier')).toBe(trigAngleMultiplier);
    // makeFrame skips an undefined setting, so the entry from builtinconstants must still be
    // there.
    expect(getFrame({}).get('trigAngleMultiplier')).toMatchObject({ isConstant: true });
  }
});
