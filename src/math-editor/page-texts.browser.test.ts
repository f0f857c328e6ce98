/*
 * Checks what pastedText makes of a paste, in a real browser, since selection, layout and
 * clipboard data come from there. Each case goes through read, which packs HTML and plain text
 * into a paste event; where a case gives no text, show lays the HTML out and takes what a
 * selection of it says. The cases lead from small pieces with the browser's own text to texts that
 * differ from their HTML, pages that must leave the text alone, KaTeX formulas and copied pages.
 * Blanks and line breaks of the expected strings count.
 */
import katex from 'katex';
import { expect, test } from 'vitest';
import copiedPages from '../../tests/reference/copied-pages.json';
import { pastedText } from './page-texts';
import 'katex/dist/katex.css';

/** What a paste reads of a piece of a page, with the text that a browser makes of it, here on Windows. */
function read(html: string, text = show(html).replaceAll('\n', '\r\n')) {
  const clipboardData = new DataTransfer();
  clipboardData.setData('text/plain', text);
  clipboardData.setData('text/html', html);
  // pastedText remembers its result by event, so each call needs a new one.
  return pastedText(new ClipboardEvent('paste', { clipboardData }));
}

/**
 * The piece must stand in the document to be selected, and its text must be taken before it is
 * removed.
 */
function show(html: string) {
  const page = document.body.appendChild(document.createElement('div'));
  page.innerHTML = html;
  getSelection()!.selectAllChildren(page);
  const text = String(getSelection());
  page.remove();
  return text;
}

/** Without what parts formulas and nobody sees. */
const visible = (text: string) => text.replace(/[\u2061\u200b]/g, '');

/**
 * KaTeX writes the formula twice, as MathML and drawn. The cases expect it once, as writeFormula
 * gives nothing for the drawn one behind a math element.
 */
const typeset = katex.renderToString('x^2');
/**
 * Two of these in one another still make one "^(", since _findPlace skips a script that comes
 * first in another.
 */
const raised = '<span style="vertical-align:super;">';

// For the mixed number, the reader first writes "2^(1)/_(2)". Its end method makes " 1" of "^(1)",
// as a digit stands before it, and "/(" of "/_(", which gives "2 1/(2)". In "x^(2)/_(2)" no digit
// stands before the power, so it stays.
test.for([
  ['<pre>y = 2<sup>x</sup>\ny = 3x</pre>', 'y = 2^(x)\ny = 3x'],
  ['<p>e<sup>−x<sup>2</sup></sup></p><p>v<sub>1</sub></p>', 'e^(−x^(2))\n\nv_(1)'],
  [`(x+1)${raised}${raised}2</span></span>\n  + 3`, '(x+1)^(2) + 3'],
  // Word processors begin anew where the look changes.
  [
    '2<sup>−</sup><i><sup>n</sup></i><sup>+1</sup> + a<sub>n</sub><sub>+1</sub>',
    '2^(−n+1) + a_(n+1)',
  ],
  ['2<sup>1</sup>/<sub>2</sub> + x<sup>2</sup>/<sub>2</sub>', '2 1/(2) + x^(2)/(2)'],
  ['3<sup>2</sup><sup><a href="#1">1</a></sup> + 5<sup>[1]</sup>', '3^(2) + 5[1]'],
  [
    '10<sup><a href="/powers#ten">6</a></sup> + <a href="#3">x<sup>2</sup></a> + 4<a href="#1"><sup>1</sup></a>',
    '10^(6) + x^(2) + 4',
  ],
  [
    '<p>x<sup>2</sup></p><p><sup><a href="#1">1</a></sup>3x</p><table><tr><td>4<td><sup><a href="#2">2</a></sup><td>5</table>',
    'x^(2)\n\n3x\n\n4\t\t5',
  ],
  [`<p>y = ${typeset}<sup><a href="#1">1</a></sup> + 3</p>`, 'y =  x^{2}  + 3'],
  ['<sup>3</sup>√x + 2 <sup>2</sup>log(x) + n!<sup>±2</sup>', '³√x + 2 ²log(x) + n!^(±2)'],
  ['<table><tr><td>a)<td>x<sup>2</sup><tr><td>b)<td>3x</table>', 'a)\tx^(2)\nb)\t3x'],
  ['<p>y =\n <math><msqrt><mi>x</mi></msqrt></math></p>', 'y =  \\sqrt{x} '],
  [
    '<pre>y = 2x\ny = 3</pre><dl><dt>r = 2<math><mi>x</mi></math></dt>\n<dd>a = 1</dd></dl>',
    'y = 2x\ny = 3\nr = 2 x \na = 1',
  ],
  [
    '<p>y = 3 - <math><mi>x</mi></math></p><p>(<math><mn>3</mn></math>, <math><mn>4</mn></math>)</p><p>Slope - <math><mi>m</mi></math></p>',
    'y = 3 -  x \n\n( 3 ,  4 )\n\nSlope - \\(m\\)',
  ],
  [
    `<div style="white-space: pre-wrap">$5?\ny = 2x\n${typeset}</div><section>y = 3x</section>${typeset}<br>y = 4x`,
    '$5?\ny = 2x\n\\(x^{2}\\)\n \ny = 3x\n\\(x^{2}\\)\n \ny = 4x',
  ],
  [
    `<table><tr><td>${typeset}<td>${katex.renderToString('-1')}<tr><td>1<td>${katex.renderToString('\\frac12')}</table>`,
    ' x^{2}  \t −1 \n1\t \\frac{1}{2} ',
  ],
])('%s has its shape', ([html, expected]) => {
  expect(read(html)).toBe(expected);
});

// In "3x2" the empty field has no sign of its own, so _endPart breaks the line there and 3 doesn't
// become a factor of x^(2). The layers "4", bar, "3" are listed from the bottom up, so writeLayers
// puts the last over the first: \frac{3}{4}.
test.for([
  ['<ol><li>x<sup>2</sup></li><li>2x</li></ol>', '1. x2\n2. 2x', '1. x^(2)\n2. 2x'],
  ['x<sup>2</sup> 5<br>3', 'x2\t5\n3\t\n', 'x^(2)\t5\n3\t'],
  ['<msup><mi>x</mi><mn>2</mn></msup><mn>2</mn>', 'x22', '\\(x^{2}\\)\\(2\\)'],
  ['<img alt="y=3x"> and x<sup>2</sup>', 'y=3x and x2', 'y=3x and x^(2)'],
  [
    'y = <input>x<sup>2</sup> + 2<sup><input></sup> + <select><option>5<option>6</select>',
    'y = \n3\nx2 + 2\n4\n + \n6',
    'y = 3x^(2) + 2^(4) + 6',
  ],
  [
    '<body><!--StartFragment--><p>Solve <math><mi>x</mi><mo>=</mo><mn>3</mn></math></p><input><p>2<sup>x</sup></p>',
    'Solve \nx\n=\n3\n\nMy x^2\n2x\n\nSource: x2',
    'Solve \\(x=3\\)\n\nMy x^2\n2^(x)\n\nSource: x2',
  ],
  // Tables that are filled in, an answer to a typeset question, and a closed hint
  [
    '<table><tr><td>2<td><input><tr><td>4<td><input><tr><td>5<td><input></table>',
    '2\t\n4\n4\t\n8\n5\t\n',
    '2\t4\n4\t8\n5\t',
  ],
  ['<math><mi>x</mi><mo>=</mo></math> <input>', 'x\n=\n \n3\n', ' x=  3'],
  ['<p>Hint</p><p>x<sup>3</sup></p><p>2<sup>x</sup></p>', 'Hint\n\n2x', 'Hint\n\n2^(x)'],
  [
    '<details><summary>Hint</summary>Use 2<sup>9</sup></details><p>y = x<sup>9</sup></p><p>y = x<sup>2</sup></p>',
    'Hint\n\ny = x9\n\ny = x2',
    'Hint\n\ny = x^(9)\n\ny = x^(2)',
  ],
  [
    '<h1>Growth</h1><q>2<sup>x</sup></q><ruby>x<rt>ex</rt></ruby><sup>2</sup>',
    'GROWTH\n“2x”x2',
    'GROWTH\n“2^(x)”x^(2)',
  ],
  [
    '<math><mi>x</mi></math>, 10<sup>5</sup>, x<sup>2</sup>, 2<sup>x</sup>',
    '$x$, 10^5, x², 2^x',
    '$x$, 10^5, x², 2^x',
  ],
  // From the first digit to the last
  [
    '<i style="top: 1em"><i class="mord">4</i></i><i style="top: 0.5em"><i class="frac-line"></i></i><i><i class="mord">3</i></i>',
    '4\n3',
    '\\(\\frac{3}{4}\\)',
  ],
  ['y = 2x <select><option>5<option>6</select>', 'y = 2x \nyes\n', 'y = 2x \nyes'],
  // Firefox copies fields without what stands in them.
  ['3<input>x<sup>2</sup>', '3x2', '3\nx^(2)'],
  // Where signs are drawn without text, Chromium leaves out those at both ends.
  [
    '<b style="-webkit-a: 0"><mjx-math><mjx-c class="mjx-c33"></mjx-c></mjx-math> to <mjx-math><mjx-c class="mjx-c34"></mjx-c></mjx-math> or <mjx-math><mjx-c class="mjx-c35"></mjx-c><mjx-script></mjx-script></mjx-math></b>',
    ' to  or ',
    ' to \\(4\\) or ',
  ],
  // Parts of something unclear
  ['<math><mi>y</mi><mo>=</mo><mroot><mi>x</mi></mroot></math>', 'y\n=\nx', ' y= \n\\(x\\)'],
  ['<math><msup><mfenced><mi>x</mi></mfenced><mn>2</mn></msup></math>', 'x2', '\\(x\\)\n\\(2\\)'],
  [
    '<b class="msubsup"><span><b style="top: -4em"><b class="mn">2</b></b><b style="top: -5em"><b class="mi">x</b></b></span></b><b class="msubsup"><span></span></b>',
    '2x',
    '\\(2^{x}\\)',
  ],
])('%s has its shape, though its text is another', ([html, text, expected]) => {
  expect(read(html, text)).toBe(expected);
});

/**
 * The ids differ because an HTML parser reopens at most three equal elements. Left as they are,
 * all 500 would be repeated in each of the 1000 paragraphs; readPage turns them into spans, which
 * are not reopened.
 */
const open = Array.from({ length: 500 }, (_, id) => `<b id="${id}">`).join('');

test.for([
  ['12.5<sup>[1]</sup>', '12.5[1]'],
  ['x<sup>2</sup>', '$x^2$'],
  ['x<sup>'.repeat(200_000), 'x'.repeat(200_000)],
  [`<sup>2</sup><p>${open}${'<p>x'.repeat(1000)}`, '2'],
])('text %# is read without its page', ([html, text]) => {
  // A plain true or false keeps 200,000 signs out of the report of a failure, as "%#" keeps them
  // out of the title.
  expect(read(html, text) === text).toBe(true);
});

// The pieces are given where the drawn half alone falls apart. The text differs from the LaTeX put
// in as writeMath does: braces around each script, \operatorname for \cos, and "\\" behind the
// last row of a table too, since each mtr ends with it.
test.for<[latex: string, text: string, pieces?: string[]]>([
  [
    'f(x)=\\frac{x^2-1}{\\sqrt{x_1^3}}+a\\cos x',
    'f(x)=\\frac{x^{2}−1}{\\sqrt{x_{1}^{3}}}+a\\operatorname{cos}x',
  ],
  ["f'(x)=1{,}5\\binom{3}{n}", 'f^{\\prime }(x)=1{,}5(\\binom{3}{n})'],
  ['\\boxed{x\\ne\\sqrt[3]{5}}', 'x≠\\sqrt[3]{5}'],
  ['\\int\\limits_0^1\\sum_{n=1}^3n', '∫_{0}^{1}∑_{n=1}^{3}n'],
  [
    '\\begin{cases}x&x<0\\\\2&\\text{else}\\end{cases}',
    '\\left\\{\\begin{cases}x&x<0\\\\2&\\text{else}\\\\\\end{cases}',
    ['\\left\\{', 'x', '2', 'x<0', 'else'],
  ],
  [
    '\\begin{align}y&=2x\\\\y&=3\\end{align}',
    '\\begin{aligned}y&=2x\\\\y&=3\\\\\\end{aligned}',
    ['y', 'y', '=2x', '=3'],
  ],
  ['0.\\overline{3}', '0.3^{‾}', ['0.', '3']],
])('the typeset formula %s is read, whole or drawn', ([latex, text, pieces = [text]]) => {
  // Cutting at the drawn half leaves out the MathML, so that the second check has to go by the
  // layers.
  const html = katex.renderToString(latex, { displayMode: true });
  const drawn = html.slice(html.indexOf('<span class="katex-html"'));
  // The formula is alone on its line, so joinFormula keeps "\(" and "\)".
  expect(visible(read(`<p>Draw\nit</p>${html}`))).toBe(`Draw it\n\n\\(${text}\\)`);
  // Tables are drawn by columns, hence "y", "y", "=2x", "=3".
  expect(visible(read(drawn))).toBe(pieces.map((it) => `\\(${it}\\)`).join('\n'));
});

/**
 * Looked up by the kind of piece in the JSON: each page must give the same LaTeX for a kind, in
 * this order.
 */
const formulas = {
  sentence: ['y=3x−2', 'y=x^{2}'],
  exponent: ['y=2^{x+1}'],
  fraction: ['f(x)=\\frac{x^{2}−1}{x+2}'],
  root: ['y=\\sqrt{x+1}'],
};

test.for(Object.entries(copiedPages))('the formulas of pages are read, %s', ([, pages]) => {
  for (const [what, { html, text }] of Object.entries(pages)) {
    // The lazy match ends at the first "\)", so two formulas in one sentence stay two. Without a
    // match, found is null and the comparison fails instead of the map throwing.
    const found = read(html, text).match(/(?<=\\\().*?(?=\\\))/g);
    expect(found?.map((it) => it.replace(/[\u2061\u2062]/g, ''))).toEqual(formulas[what as 'root']);
  }
});
