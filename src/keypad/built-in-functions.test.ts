/** What no type can tell of a new function: that its key has a text, and braille its name. */
import { expect, test } from 'vitest';
import { functionMenu, namedFunctions } from '#core/math/parsenode/builtinfunction';
import { hasTranslation } from '#lib/i18n';
import { brailleToLatex, latexToBraille } from '#lib/vesko-helpers';
import { functionCommands } from '#vesko/names';
import { labels } from './keys/labels';

test('the key of every function in the menu speaks its name or a message', () => {
  // A name without a label adds an empty array, which flatMap drops, so only names that do have a
  // message id are looked up.
  const messages = Object.values(functionMenu)
    .flatMap(Object.keys)
    .flatMap((name) => labels.get(name) ?? []);
  expect(messages.filter((id) => !hasTranslation(id, 'en'))).toEqual([]);
});

test.for(['nemeth', 'ueb'] as const)('every function is read and written in %s', (code) => {
  // A name survives if LaTeX to braille and back gives the same call; an error in either direction
  // counts as lost.
  const survives = (name: string) => {
    // A name foo outside functionCommands is tried as \operatorname{foo}\left(x\right).
    const command = functionCommands.has(name) ? `\\${name}` : `\\operatorname{${name}}`;
    const call = `${command}\\left(x\\right)`;
    const cells = latexToBraille(call, code);
    const latex = cells.isError ? cells : brailleToLatex(cells.value, code);
    // Spaces are removed first, so a difference in spacing alone cannot fail a name.
    return !latex.isError && latex.value.replaceAll(' ', '') === call;
  };
  expect(Object.keys(namedFunctions).filter((name) => !survives(name))).toEqual([]);
});
