// biome-ignore-all lint/suspicious/noTemplateCurlyInString: labels are written like that.
import { expect, test } from 'vitest';
import { chunkLabel, classifyLabelText, interpolate, parse } from './interpolatedlabel';
import { resolveStatements } from './test-statements';

// Only a label whose two backticks are its first and last characters is pure math: '``x`' also
// starts and ends with one but holds three, so it is mixed.
test.for([
  ['', 'text'],
  ['`', 'text'],
  ['`x`', 'latex'],
  ['a`x`', 'mixed'],
  ['`x` and `y`', 'mixed'],
  ['``x`', 'mixed'],
])('%j is %s', ([text, kind]) => {
  expect(classifyLabelText(text)).toBe(kind);
});

test.for<[string, string[]]>([
  ['', ['']],
  ['plain', ['plain']],
  ['a `b` c', ['a ', '`b`', ' c']],
  ['`a``b`c`d', ['`a`', '`b`', 'c', '`d']],
  ['``', ['``']],
])('%j has the pieces %j', ([text, chunks]) => {
  expect(chunkLabel(text)).toEqual(chunks);
});

// `${ab}` has two letters and no underscore, so the pattern passes over it and it stays in the
// text.
test('references name a variable in one of three ways', () => {
  expect(parse('${a1}${x_ab}, ${x_{12}} ${ab}')).toEqual([
    {
      raw: '${a1}${x_ab}, ${x_{12}} ${ab}',
      parts: [
        { symbol: 'a_1', str: '${a1}' },
        { symbol: 'x_ab', str: '${x_ab}' },
        ', ',
        { symbol: 'x_12', str: '${x_{12}}' },
        ' ${ab}',
      ],
    },
  ]);
});

test.for([
  ['a: ${a}', 'a: 0.33333333'],
  ['`a=${a}`', '`a={0.33333333}`'],
  ['${b_1} `${b1}`', '2.5 * 10^7 `{2.5\\times10^{7}}`'],
  ['${L}', '20'],
  ['${S}`${S}`', '?`{?}`'],
  ['${p}${q}', '??'],
  ['', ''],
])('%j shows %j', ([label, text]) => {
  const { frame } = resolveStatements([
    'a=1/3',
    'b_1=25000000',
    'L=[10,20,30]',
    'S=[1]',
    'p=(1,2)',
  ]);
  // Index 1 takes the second element, 20 from L; S has no second one and shows ?, as do the point
  // p and the undefined q.
  expect(interpolate(parse(label), frame, 1)).toBe(text);
});
