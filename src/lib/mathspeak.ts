/** Speaks the labels that users write: plain text with LaTeX between backticks. */
import { MathFieldInterface, type StaticMath } from '#lib/math-field';

/** One hidden field reads all math aloud. It is made when a label first needs it. */
let field: StaticMath | undefined;

export function getMathspeakFromText(label = ''): string {
  const quotes = label.split('`');
  // A backtick without a partner is a character like any other.
  if (quotes.length % 2 === 0) return label;
  return quotes.map((run, index) => (index % 2 === 0 ? run : speakMath(run))).join('');
}

function speakMath(latex: string): string {
  if (/^\s*\d{0,3}(\.\d*)?\s*$/.test(latex)) return latex;
  field ??= MathFieldInterface.makeStatic(document.createElement('span'));
  field.latex(latex);
  return field.mathspeak().trim();
}
