/** Typesetting and typing in the page, compared with KaTeX on the same LaTeX. */
import katex from 'katex';
import mainFont from 'katex/dist/fonts/KaTeX_Main-Regular.woff2';
import italicFont from 'katex/dist/fonts/KaTeX_Math-Italic.woff2';
import firstSizeFont from 'katex/dist/fonts/KaTeX_Size1-Regular.woff2';
import secondSizeFont from 'katex/dist/fonts/KaTeX_Size2-Regular.woff2';
import katexStyles from 'katex/dist/katex.min.css' with { type: 'text' };
import { mathEditor } from '#math-editor';
import { makeRules } from '#math-editor/names';
import { readLatex } from '#math-editor/read';
import { render } from '#math-editor/render';
import type { BenchLine } from './bench';

/**
 * Compares the math editor with KaTeX at producing HTML text, at filling the page with static math
 * and at answering a key. Two more lines set the editor against itself: a long list against a
 * short one, and an editable field against a static one. Styles, fonts and configuration are in
 * place before the first field is made. The work done in the page ends each step by reading a
 * size, which keeps layout inside the measured time.
 */
const FORMULAS = String.raw`x^{2}+2x+1
y=\frac{x^{3}}{8}-\frac{3x}{2}
f\left(x\right)=\sin\left(x\right)+\cos\left(x\right)
\frac{-b+\sqrt{b^{2}-4ac}}{2a}
\left(\frac{1}{2},\frac{3}{4}\right)
\left(x-3\right)^{2}+\left(y+1\right)^{2}=25
\sum_{n=1}^{10}\frac{1}{n^{2}}
\int_{0}^{\pi}\sin\left(t\right)dt
y_{1}\sim mx_{1}+b
\left|x+\left|y\right|\right|
\left\{x>0:1,x\le0:-1\right\}
\left[1,2,3,4,5\right]
e^{-\frac{x^{2}}{2}}
\log_{2}\left(8\right)
\sqrt{1+\sqrt{1+x}}
-0.741379
3.14159
\left(1.5,-2.25\right)
a=2.4
\theta_{1}+\alpha\beta`.split('\n');

// The same fonts, loaded the same way, so that layout is comparable.
const style = document.createElement('style');
// KaTeX's own font rules go, because the faces needed are registered by hand below. The lazy match
// ends at the first closing brace, so the rules between two font blocks survive.
style.textContent = katexStyles.replace(/@font-face\{.*?\}/g, '');
document.head.append(style);
const faces = [
  ['KaTeX_Main', mainFont, 'normal'],
  ['KaTeX_Math', italicFont, 'italic'],
  ['KaTeX_Size1', firstSizeFont, 'normal'],
  ['KaTeX_Size2', secondSizeFont, 'normal'],
].map(([family, url, style]) => new FontFace(family, `url(${url})`, { style }));
for (const face of faces) document.fonts.add(face);
const names = 'sin|sine cos|cosine tan|tangent log ln exp mean max min';
mathEditor.configure({ announce() {}, autoOperatorNames: names, autoCommands: 'pi sqrt int sum' });
// A font that arrived during a measurement would cause another layout there, so everything is
// loaded first.
await Promise.all([
  ...faces.map((face) => face.load()),
  document.fonts.load('16px "Lumaro Math"'),
  document.fonts.load('italic 16px "Lumaro Math"'),
]);

/**
 * The same names went to `configure`, so formulas read directly and formulas read by a field know
 * the same operators.
 */
const rules = makeRules(names, '');
const asHtml = { output: 'html' } as const;
/** The clock of the browser has steps of 0.1 ms: 20 formulas would take three. */
const manyFormulas = Array.from({ length: 20 }, () => FORMULAS).flat();
const stage = document.createElement('div');
document.body.append(stage);

/** Fills the page with elements and has the browser lay them out. */
function layOut(count: number, fill: (el: HTMLElement, formula: string) => void): number {
  // Emptying the stage keeps the elements of earlier calls out of this layout.
  stage.replaceChildren();
  for (let index = 0; index < count; index++) {
    const el = document.createElement('div');
    stage.append(el);
    fill(el, FORMULAS[index % FORMULAS.length]);
  }
  // Reading the height forces the pending layout now; otherwise the browser could put it off until
  // the clock had stopped.
  return stage.offsetHeight;
}

/**
 * Cutting off the last character removes the plus sign that the third copy would leave dangling.
 */
const line = '3x^{2}+\\frac{x+1}{2}-\\sin\\left(x\\right)+'.repeat(3).slice(0, -1);
const typing = typingPlace(line);
const katexPlace = document.createElement('div');
document.body.append(katexPlace);
let typed = 0;

function typingPlace(latex: string) {
  const el = document.createElement('div');
  document.body.append(el);
  const field = mathEditor.makeField(el);
  field.latex(latex);
  return { el, field };
}

/** One character typed at the end and taken back again: two keys. */
function typeAndDelete({ el, field }: ReturnType<typeof typingPlace>): void {
  field.focus();
  field.typedText('y');
  // Without a read after each key, the character and its removal could share one layout, and a key
  // would look cheaper than it is.
  el.offsetWidth;
  field.keystroke('Backspace');
  el.offsetWidth;
}

const [short, long] = [200, 2000].map((length) => {
  // Each piece is three characters long and `repeat` drops the fraction, so 200 gives 66 pieces
  // and 2000 gives 666.
  const place = typingPlace(`\\left[${'12,'.repeat(length / 3)}1\\right]`);
  return () => {
    for (let key = 0; key < 10; key++) typeAndDelete(place);
  };
});

/**
 * Equal in length but different in content: 0,1,2 and so on against 0,2,4.
 */
const manyNumbers = [1, 2].map(
  (turn) => `\\left[${Array.from({ length: 700 }, (_, index) => index * turn).join(',')}\\right]`,
);
const [resting, fixed] = [
  typingPlace('').field,
  mathEditor.makeStatic(document.createElement('div')),
];
// `typingPlace` attaches its element itself, but this one must be attached here, or reading its
// width would lay nothing out.
document.body.append(fixed.el());
let changes = 0;

function setFromOutside(field: typeof fixed): void {
  for (let turn = 0; turn < 10; turn++) {
    // Ten turns are an even number, so each call ends on the first list and the next call starts
    // with the second: no field is given the content it already shows.
    field.latex(manyNumbers[++changes % 2]);
    field.el().offsetWidth;
  }
}

export const lines: BenchLine[] = [
  {
    name: 'math: 400 formulas to HTML text',
    ours: () => {
      for (const formula of manyFormulas) render(readLatex(formula, rules), false);
    },
    peer: () => {
      for (const formula of manyFormulas) katex.renderToString(formula, asHtml);
    },
    limit: 0.25,
  },
  {
    name: 'math: 300 static fields into the page',
    ours: () => layOut(300, (el, formula) => mathEditor.makeStatic(el).latex(formula)),
    peer: () => layOut(300, (el, formula) => katex.render(formula, el, asHtml)),
    limit: 0.6,
  },
  {
    name: 'math: a key in a field of 100 characters',
    ours: () => {
      for (let key = 0; key < 10; key++) typeAndDelete(typing);
    },
    peer: () => {
      // Ten characters typed and deleted are twenty keys, hence twenty renderings, which alternate
      // between the line with and without its final `y`.
      for (let key = 0; key < 20; key++) {
        katex.render(`${line}${++typed % 2 ? 'y' : ''}`, katexPlace, asHtml);
        katexPlace.offsetWidth;
      }
    },
    limit: 0.6,
  },
  {
    name: 'math: a key in a list of 2,000 characters, to one of 200',
    ours: long,
    peer: short,
    limit: 15,
  },
  {
    name: 'math: a list of 700 numbers that nobody edits, to static math',
    ours: () => setFromOutside(resting),
    peer: () => setFromOutside(fixed),
    limit: 2,
  },
];
