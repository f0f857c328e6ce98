/*
 * Holds the English catalogue against two measures: the Fluent parser must take all of its
 * messages, and each constructor of an error must yield a text without a warning.
 */
import { FluentResource } from '@fluent/bundle';
import { afterEach, expect, test, vi } from 'vitest';
import * as errors from '#core/math/errormsg';
import type { ErrorNode } from '#core/math/parsenode/base';
import { unpack } from '#lib/i18n';
import catalogue from './all-en-strings.ftl';

afterEach(() => {
  vi.restoreAllMocks();
});

test('every line is a comment or a message that the parser takes, each id once', () => {
  const lines = catalogue.split('\n').filter((line) => line !== '' && !line.startsWith('#'));
  const ids = lines.map((line) => line.split(' = ')[0]);
  // The parser skips what it cannot read without an error, so a broken message shows only as an id
  // missing from its list.
  expect(new FluentResource(catalogue).body.map(({ id }) => id)).toEqual(ids);
  expect(ids.filter((id, index) => ids.indexOf(id) !== index)).toEqual([]);
});

test('every error of the math language has its text, with all its variables', () => {
  const warnings = vi.spyOn(console, 'warn').mockImplementation(() => {});
  /** Constructors take a symbol, a list, or both: one of these suits each. */
  const attempts = [
    ['a', 2, 3],
    ['a', 'b'],
    [['a', 'b'], 'f', ['x']],
    ['a', ['b', 'c']],
  ];
  const hasText = (make: (...args: unknown[]) => ErrorNode) =>
    attempts.some((args) => {
      // The spy keeps its calls from earlier attempts, and one old warning would fail all that
      // follow.
      warnings.mockClear();
      try {
        return unpack(make(...args).getError(), 'en') !== '' && warnings.mock.calls.length === 0;
      } catch {
        return false;
      }
    });
  const constructors = Object.entries(errors) as [string, Parameters<typeof hasText>[0]][];
  // An empty list of constructors would pass the next check without testing anything.
  expect(constructors.length).toBeGreaterThan(190);
  expect(constructors.filter(([, make]) => !hasText(make)).map(([name]) => name)).toEqual([]);
});
