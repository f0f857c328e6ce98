/*
 * Checks that the parser refuses signs without a meaning and quotes the sign in its message, both
 * between numbers and inside a call, while a name written with \operatorname is still accepted.
 */
import { expect, test } from 'vitest';
import { unpack } from '#lib/i18n';
import { meaningOfTyped } from '#math-editor/symbols';
import { Error as ErrorNode } from '#parsenodes';
import { parse } from '#parser';

const unknown = '°∓⌊≠±∘∪∩∧∨≅≡∝⊥∥∈∉⊂⊆→←↔⇒⇔∠△∂∇∀∃¬∅⟨⟩∦⌈⌉≈\\😀';

// Spreading splits the string by code points, so the emoji is one case and not two halves.
test.for([...unknown])('%s, as the math field writes it, is no variable', (sign) => {
  for (const latex of [
    `2${meaningOfTyped(sign)}3`,
    `\\sin\\left(30${meaningOfTyped(sign)}\\right)`,
  ]) {
    const node = parse(latex) as ErrorNode;
    expect(node).toBeInstanceOf(ErrorNode);
    expect(unpack(node.getError(), 'en')).toBe(`Sorry, I don't understand the '${sign}' symbol.`);
  }
});

test('delimiters and differentials are no exception, and a written name is a name', () => {
  expect(parse('\\left\\lfloor2.5\\right\\rfloor')).toBeInstanceOf(ErrorNode);
  expect(parse('\\int_0^1xd\\degree')).toBeInstanceOf(ErrorNode);
  expect(parse('\\operatorname{in}+1').getDependencies()).toEqual(['in']);
});
