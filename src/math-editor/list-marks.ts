/**
 * Marks that worksheets, notes and chat answers set before each line: "•", "-", "1.", "b)", "(iii)". They are
 * taken off where the lines go on from one to the next, or where no formula begins like that.
 */
import { withPlainShapes } from './characters';

/** Word processors have the last ones in a font of their own. */
const BULLET = /^\s*(?:[•‣◦▪▫■□●○►▶➢➤✓✔☐☑①-⑳\uf0a7\uf0b7]|o\t)\s*/;
/** What chat answers set around lines of code: "```" and "```python". */
const FENCE = /^\s*```\w*\s*$/;
const DASH = /^\s*[-–—*·]\s+/;
/** What a dash is the sign of: "- 5.00 €" or "- 5 kg", but not "- 5x". */
const AMOUNT = /^\s*[-–—][\d\s.,'’%\p{Sc}]+(?:\s\p{L}+)?$/u;
/** "1", "(b" or "[iii". */
const COUNTER = /^\s*(?:\(|\[(?=\w+\]))?(\d{1,3}|[a-z]|[ivx]{2,4})[.ºª°]?/;
/** What a formula begins with, for those who leave no blank before it. The price "5.-" goes on with none. */
const START = '(?=[-−–]?\\s*[\\p{L}\\d¼-¾⅐-⅞√∫∑([{|$\\\\])';
/** How a label ends. */
const ENDS = [
  `\\)\\s*${START}`, // "a) -x" and "(1)2x", but not "x) + 3"
  `(?<=\\[\\w+)\\]\\s+${START}`, // "[1] x", but not "[1] = x"
  '\\.[-−–]?\\s+|、', // "1. x", in Spain "1.- x", and "1、2x"
  `(?<=\\d)\\.(?!\\d|e[-+]?\\d)${START}`, // "1.x", but not 1.5, 1.e5 or "A.x"
];
const LABEL = new RegExp(`${COUNTER.source}(?:${ENDS.join('|')})`, 'iu');
/** "(3)-5", "(3)-(-5)" and "(2)(-3) = -6" in each line have no numbers of exercises. */
const ARITHMETIC = /^\s*\(\d+\)[-−–+(]+[\d.]+\)*\s*(?:=\P{L}*)?$/u;
const SERIES =
  ' a b c d e f g h i j k l m n o p q r s t u v w x y z i ii iii iv v vi vii viii ix x ';

/** What a lone line defines: "- y = 2x", "(2)f(x) = 2x". */
const DEFINITION = /^(?:y|[a-zA-Z]\w*\([a-zA-Z,\s]+\))\s*=/;
/** Labels that may also begin a formula, "(2)x", "[1] x", "1.x", or end it, "x)-3", or be cells. */
const UNCLEAR = /^\s*(?:[([]|\d+\.[^\s\d.)]|\w+\)[-−–]|[-\d.,、\s]*$)/;

/** The text in ordinary characters and without these marks. */
export function withoutListMarks(text: string): string {
  const lines = withPlainShapes(text)
    .split('\n')
    .filter((line) => !FENCE.test(line));
  const items = lines.filter((line) => /[^\s:]\s*$/.test(line));
  const isDashed =
    items.length > 1 &&
    items.every((line) => DASH.test(line)) &&
    !items.every((line) => AMOUNT.test(line));
  const labels = items.every((line) => ARITHMETIC.test(line))
    ? []
    : items.flatMap((line) => LABEL.exec(line)?.[1] ?? []);
  const series = new Set(
    labels.filter((it, at) => follows(labels[at - 1], it) || follows(it, labels[at + 1])),
  );
  const withoutMark = (line: string) => {
    const item = line.replace(BULLET, '');
    const [mark = '', label] = DASH.exec(item) ?? LABEL.exec(item) ?? [];
    const rest = item.slice(mark.length);
    const isCertain = label ? !UNCLEAR.test(item) : isDashed;
    return isCertain || series.has(label) || DEFINITION.test(rest) ? rest : item;
  };
  return lines.map((line) => withoutMark(line) || line).join('\n');
}

/** Whether a label is the next one: "b" after "a". */
function follows(label: string, next: string): boolean {
  return Number(next) === Number(label) + 1 || SERIES.includes(` ${label} ${next} `.toLowerCase());
}
