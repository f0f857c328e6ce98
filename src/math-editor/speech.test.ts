/*
 * Pins down the words that formulas are read aloud with. LaTeX is parsed into a row of nodes and
 * that row is turned into words, so a change in the parser can fail these tests as well as one in
 * the speech code. A table fixes exact wordings, a longer list demands only that different
 * formulas sound different, and the last test covers signs within ordinary text, which skips the
 * parser.
 */
import { expect, test } from 'vitest';
import { getAutoCommands, getAutoOperators } from '#main/math-field-operators';
import { makeRules } from './names';
import { readLatex } from './read';
import { speak, withSpokenSigns } from './speech';

/**
 * Speaking looks a marked name up in these rules and falls back to its letters, so "hyperbolic
 * sine" comes from here.
 */
const rules = makeRules(getAutoOperators(), getAutoCommands());
const say = (latex: string) => speak(readLatex(latex, rules), rules);

// In the third case the first minus follows a function still without its argument and is
// "negative"; the second looks back over the blank to x, a complete value, and is "minus". In the
// last case a number takes a point only if no second point follows, so "1.5...2.5" splits into
// 1.5, three dots and 2.5.
test.for([
  ['-12.5X', 'negative 12.5 upper X'],
  ['a-b\\le2\\pi', 'a minus b less than or equal to 2 pi'],
  ['\\sin-x\\space-1', 'sine negative x space minus 1'],
  ['\\frac{3}{4}x', '3 over 4 x'],
  ['\\frac{x+1}{2}', 'start fraction, x plus 1 over 2, end fraction'],
  ['x_{1}^{2}+y^{3}+2^{-n}', 'x sub 1 squared plus y cubed plus 2 superscript negative n baseline'],
  ['x_{max}', 'x subscript max baseline'],
  ['\\sqrt{x}\\sqrt[n]{x}', 'square root of x, end root root with index n of x, end root'],
  ['\\sinh\\left(x\\right)', 'hyperbolic sine open parenthesis x close parenthesis'],
  ['\\left|x\\right|', 'absolute value of x end absolute value'],
  ['\\sum_{n=1}^{9}n!', 'sum from n equals 1 to 9 of n factorial'],
  ['\\left[1...10\\right]', 'open bracket 1 dot dot dot 10 close bracket'],
  ['\\left[.5,1.5...2.5\\right]', 'open bracket .5 comma 1.5 dot dot dot 2.5 close bracket'],
])('%s is spoken as "%s"', ([latex, words]) => {
  expect(say(latex)).toBe(words);
});

// The pairs are for the reader: every formula is compared with all those before it, not just its
// neighbour.
test('formulas of the same signs sound different when they hold each other differently', () => {
  const alike = String.raw`
    \frac{\frac{1}{2}}{3}  \frac{1}{\frac{2}{3}}
    \frac{\frac{a}{b}}{c}d  \frac{\frac{a}{b}}{cd}
    \frac{1}{2}x  \frac{1}{2x}
    \frac{1}{2}+x  \frac{1}{2+x}
    x\frac{1}{2}  \frac{x1}{2}
    1+\frac{x}{2}  \frac{1+x}{2}
    \frac{1}{2}^{2}  \frac{1}{2^{2}}
    \frac{1^{2}}{2}  1^{\frac{2}{2}}
    \frac{\frac{1}{2}}{\frac{3}{4}}  \frac{1}{\frac{2}{\frac{3}{4}}}
    \frac{\frac{\frac{1}{2}}{3}}{4}  \frac{\frac{1}{\frac{2}{3}}}{4}
    \frac{a+\frac{b}{c}}{d}  \frac{a+b}{\frac{c}{d}}
    \frac{\left(\frac{1}{2}\right)}{3}  \frac{1}{\left(\frac{2}{3}\right)}
    \frac{\sqrt{\frac{1}{2}}}{3}  \frac{\sqrt{1}}{\frac{2}{3}}
    \sqrt{\frac{a}{b}}  \frac{\sqrt{a}}{b}
    \sqrt{a}b  \sqrt{ab}
    \sqrt{a}+b  \sqrt{a+b}
    \sqrt{\sqrt{a}b}  \sqrt{\sqrt{ab}}
    \sqrt{\sqrt{a}}b  \sqrt{\sqrt{a}b}
    \sqrt[3]{x}  3\sqrt{x}
    \sqrt[\sqrt{a}]{b}  \sqrt{a\sqrt{b}}
    \sqrt[n]{x}  \sqrt{nx}
    \sqrt{x}^{2}  \sqrt{x^{2}}
    \sqrt{x^{2}+1}  \sqrt{x^{2}}+1
    x^{ab}  x^{a}b
    x^{2a}  x^{2}a
    x^{a+b}  x^{a}+b
    x^{a^{b}}  x^{a}{}^{b}
    x^{a^{b}c}  x^{a^{bc}}
    x^{a^{b}}c  x^{a^{b}c}
    x^{2^{2}}  x^{2}{}^{2}
    x^{\frac{a}{b}}  \frac{x^{a}}{b}
    x^{-1}  x-1
    e^{-x}+1  e^{-x+1}
    e^{x_{1}}  e^{x}_{1}
    x_{ab}  x_{a}b
    x_{Ab}  x_{ab}
    x_{12}  x_{1}2
    x_{1}^{2}  x_{1^{2}}
    x_{n}^{2}  x_{n^{2}}
    x_{a_{b}}  x_{a}{}_{b}
    x_{a_{b}c}  x_{a_{bc}}
    x_{n+1}  x_{n}+1
    x_{a}^{b}  x_{a^{b}}
    \left|a\right|b  \left|ab\right|
    \left|a\right|-\left|b\right|  \left|a-\left|b\right|\right|
    \left|a\left|b\right|c\right|  \left|a\right|b\left|c\right|
    \left|x\right|^{2}  \left|x^{2}\right|
    \left|\frac{a}{b}\right|  \frac{\left|a\right|}{b}
    \operatorname{abs}x  \left|x\right|
    \sum_{n=1}^{9}n  \sum_{n=1}^{9n}
    \sum_{n=1}^{a+1}b  \sum_{n=1}^{a}1+b
    \sum_{n=1}^{a}\sum_{m=1}^{b}c  \sum_{n=1}^{\sum_{m=1}^{a}b}c
    \sum_{n=\sum_{m=1}^{2}a}^{3}b  \sum_{n=1}^{\sum_{m=2}^{3}a}b
    \int_{0}^{\frac{1}{2}}x  \int_{0}^{1}\frac{x}{2}
    \prod_{n=1}^{2}n^{2}  \prod_{n=1}^{2^{2}}n
    \left(a\right)b  \left(ab\right)
    \left(a+b\right)c  \left(a+bc\right)
    \left(a,b\right)  \left(ab\right)
    \left[a,b\right]  \left(a,b\right)
    \left(a,b\right]  \left[a,b\right)
    \log_{2}x  \log_{2x}
    \sin^{2}x  \sin x^{2}
    \sin xy  \sin x\cdot y
    -x^{2}  \left(-x\right)^{2}
    a-b  a\left(-b\right)
    12  1\space2
    x  X
    \left[1...10\right]  \left[1.10\right]
    \&  \wedge`;
  const bySound = new Map<string, string>();
  // Two or more blanks part the formulas, so the single one in "\sin xy" stays. The set drops
  // repeats such as x^{a^{b}c}, which would clash with themselves.
  for (const latex of new Set(alike.trim().split(/\s{2,}/))) {
    // Pauses and capitals are not heard.
    const sound = say(latex)
      .replace(/[^a-zA-Z\d.]+/g, ' ')
      .toLowerCase();
    // On failure the value found is the earlier formula with the same sound. For example, 1/2
    // times x gives "1 over 2 x", while 1/(2x) needs "start fraction" and "end fraction" around
    // the same words.
    expect(bySound.get(sound), `what sounds like ${latex}`).toBeUndefined();
    bySound.set(sound, latex);
  }
});

test('a formula in a text keeps the signs that screen readers pass over', () => {
  // The colon after "typing" stays because a space follows it; the one before "2" is spoken.
  expect(withSpokenSigns('For example, try typing: y=-x^2+2{x<0:2,x}.')).toBe(
    'For example, try typing: y= minus x caret 2+2 open brace x<0 colon 2,x close brace .',
  );
  // A hyphen between letters stays when two letters follow, as in "x-axis"; before "3" it is a
  // minus.
  expect(withSpokenSigns('y=x-3 on the x-axis')).toBe('y=x minus 3 on the x-axis');
});
