/** A sheet of formulas in one size, to judge the look of the math editor with the eyes. */
import { mathEditor } from '#math-editor';

/**
 * String.raw keeps the backslashes of the LaTeX. Formulas are parted by a bar with a space on both
 * sides or by a line break, so the bars in \left|x\right| must not have spaces on both sides. Each
 * row holds four, to match the four columns of the grid.
 */
const FORMULAS = String.raw`
x^{2}+2x+1 | y=\frac{x^{3}}{8}-\frac{3x}{2} | f\left(x\right)=\sin\left(x\right)+\cos^{2}x | \frac{-b\pm\sqrt{b^{2}-4ac}}{2a}
\left(\frac{1}{2},\frac{3}{4}\right) | \left(x-3\right)^{2}+\left(y+1\right)^{2}=25 | \sum_{n=1}^{10}\frac{1}{n^{2}} | \int_{0}^{\pi}\sin\left(t\right)dt
\prod_{k=1}^{n}k | y_{1}\sim mx_{1}+b | \left|x+\left|y\right|\right| | \left\{x>0:1,x\le0:-1\right\}
\left[1,2...10\right] | x_{1}^{2}+x_{12} | e^{-x^{2}} | e^{-\frac{x^{2}}{2\sigma^{2}}}
\log_{2}\left(8\right) | \sqrt[3]{8}+\sqrt[n]{x} | \sqrt{\frac{a}{b}} | \sqrt{1+\sqrt{1+\sqrt{1+x}}}
\frac{1}{1+\frac{1}{1+\frac{1}{x}}} | \left(\frac{\frac{a}{b}}{c}\right) | 25\%\operatorname{of}12 | 1234567.12345+12345
\operatorname{mean}\left(L\right) | \frac{d}{dx}x^{2} | f'\left(x\right)+f''\left(x\right)^{2} | \theta_{1}+\alpha\beta\phi\pi\tau
\left(x^{2}\right)^{3} | \left(\frac{a}{b}\right)^{2} | 2\frac{1}{3}\cdot x | a\div b\times c
\left\{\frac{a}{b},\frac{c}{d}\right\} | \left[\frac{a}{b}\right] | \left|\frac{a}{b}\right| | -4\ge-x>\infty
x_{\frac{a}{b}}^{\frac{a}{b}} | V_{1}T^{2}f^{2}f_{1}P\left(x\right)W! | \mathrm{3\ element\ list} | 5!+\operatorname{ans}\cdot2
`;

mathEditor.configure({
  announce: (text) => console.log(text),
  autoOperatorNames: 'sin|sine cos|cosine log mean',
  autoCommands: 'alpha beta sqrt theta phi pi nthroot cbrt sum prod int ans percent infinity frac',
});
const query = new URLSearchParams(location.search);
const sheet = document.createElement('div');
sheet.style.cssText =
  'display:grid;grid-template-columns:repeat(4,auto);gap:.8em 1.5em;align-items:baseline';
// Gaps are given in em, so they grow with this size: ?size=40 makes the columns 60px apart.
// Without a size it is 20px.
sheet.style.fontSize = `${query.get('size') ?? 20}px`;
// Without trim, the line breaks at both ends of the text would add an empty cell each.
for (const text of FORMULAS.trim().split(/ \| |\n/)) {
  const el = document.createElement('div');
  el.textContent = text;
  sheet.append(el);
  // Only the presence of the key counts, so a bare "&editable" is enough.
  if (query.has('editable')) mathEditor.makeField(el);
  else mathEditor.makeStatic(el);
}
document.body.append(sheet);
