import katex from 'katex';
import { expect, test } from 'vitest';
import { pastedText } from './page-texts';

/** What a paste reads of a piece of a page. */
function read(html: string, text: string) {
  const clipboardData = new DataTransfer();
  clipboardData.setData('text/plain', text);
  clipboardData.setData('text/html', html);
  return pastedText(new ClipboardEvent('paste', { clipboardData }));
}

test.for([
  ['<pre>y = 2<sup>x</sup>\ny = 3x</pre>', 'y = 2x\ny = 3x', 'y = 2^(x)\ny = 3x'],
  ['<p>e<sup>−x<sup>2</sup></sup></p><p>v<sub>1</sub></p>', 'e−x2\n\nv1', 'e^(−x^(2))\n\nv_(1)'],
  ['(x+1)<span style="vertical-align:super;">2</span>\n  + 3', '(x+1)2 + 3', '(x+1)^(2) + 3'],
  ['<ol><li>x<sup>2</sup></li><li>2x</li></ol>', '1. x2\n2. 2x', 'x^(2)\n2x'],
  ['<p>y =\n <math><msqrt><mi>x</mi></msqrt></math></p>', 'y=x', 'y =  \\sqrt{x} \n'],
  [
    '<pre>y = 2x\ny = 3</pre><dl><dt>r = 2<math><mi>x</mi></math></dt>\n<dd>a = 1</dd></dl>',
    '?',
    'y = 2x\ny = 3\n\nr = 2 x \n \na = 1\n',
  ],
  [
    '<p>y = 3 - <math><mi>x</mi></math></p><p>(<math><mn>3</mn></math>, <math><mn>4</mn></math>)</p><p>Slope - <math><mi>m</mi></math></p>',
    '?',
    'y = 3 -  x \n\n( 3 ,  4 )\n\nSlope - \\(m\\)\n',
  ],
])('%s has its shape', ([html, text, expected]) => {
  expect(read(html, text)).toBe(expected);
});

test.for([
  ['12.5<sup>[1]</sup> + 2 <sup>1</sup>/<sub>2</sub>', '12.5[1] + 2 1/2'],
  ['<table><tr><td>5<sup>1</sup></td></tr></table>', '51'],
  ['x<sup>2</sup>', '$x^2$'],
  ['<img alt="y=3x"> and x<sup>2</sup>', 'y=3x and x2'],
  ['<math><msup><mfenced><mi>x</mi></mfenced><mn>2</mn></msup></math>', 'x\n2'],
  ['x<sup>'.repeat(200_000), 'x'.repeat(200_000)],
])('%.60s is read from the plain text', ([html, text]) => {
  expect(read(html, text) === text).toBe(true);
});

/** A question mark stands for the plain text: not all that is drawn is read. */
test.for([
  [
    'f(x)=\\frac{x^2-1}{\\sqrt{x_1^3}}+a\\cos x',
    'f(x)=\\frac{x^{2}−1}{\\sqrt{x_{1}^{3}}}+a\\operatorname{cos}x',
  ],
  ["f'(x)=1{,}5\\binom{3}{n}", 'f^{\\prime }(x)=1{,}5(\\binom{3}{n})'],
  ['\\int\\limits_0^1\\sum_{n=1}^3n', '∫_{0}^{1}∑_{n=1}^{3}n'],
  [
    '\\begin{cases}x&x<0\\\\2&\\text{else}\\end{cases}',
    '\\left\\{\\begin{cases}x&x<0\\\\2&\\text{else}\\end{cases}',
    '?',
  ],
  ['\\begin{align}y&=2x\\\\y&=3\\end{align}', '\\begin{aligned}y&=2x\\\\y&=3\\end{aligned}', '?'],
  ['0.\\overline{3}', '0.3^{‾}', '?'],
])('the typeset formula %s is read, whole or drawn', ([latex, text, drawing]) => {
  const html = katex.renderToString(latex, { displayMode: true });
  const drawn = html.slice(html.indexOf('<span class="katex-html"'));
  const formula = `\\(${text}\\)`;
  const whole = read(`<p>Draw\nit</p>${html}`, '?');
  expect(whole.replaceAll('\u2061', '')).toBe(`Draw it\n${formula}`);
  expect(read(drawn, '?')).toBe(drawing ?? formula);
});
