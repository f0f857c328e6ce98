/**
 * Marks that worksheets, notes and chat answers set before each line: "•", "-", "1.", "b)", "(iii)". They are
 * taken off where the lines go on from one to the next, or where no formula begins like that.
 */
import { withPlainShapes } from './characters';

/** Word processors have the last ones in a font of their own. */
const BULLET = /^\s*(?:[•‣◦▪▫■□●○►▶➢➤✓✔☐☑①-⑳\uf0a7\uf0b7]|o\t)\s*/;
const DASH = /^\s*[-–—*·]\s+/;
/** What a dash is the sign of: "- 5.00 €" or "- 5 kg", but not "- 5x". */
const AMOUNT = /^\s*[-–—][\d\s.,'’%\p{Sc}]+(?:\s\p{L}+)?$/u;
/**
 * "1. x", "a) -x", "(ii) x"; in East Asia without a blank: "(1)2x", "1.x", "1、2x". No label begins part of a
 * formula, "x) + 3", a number, 1.5 or 1.e5, and a member, "A.x".
 */
const LABEL =
  /^\s*(\(?)(\d{1,3}|[a-z]|[ivx]{2,4})[.ºª°]?(?:\)(?:\s+|(?!-))(?=[-\p{L}\p{N}√∫∑([{|$\\])|\.\s+|(?<=\d)(\.)(?!e[-+]?\d)(?=\p{L})|、)/iu;
const SERIES =
  ' a b c d e f g h i j k l m n o p q r s t u v w x y z i ii iii iv v vi vii viii ix x ';

/** What a lone line defines: "- y = 2x", "(2)f(x) = 2x". */
const DEFINITION = /^(?:y|[a-zA-Z]\w*\([a-zA-Z,\s]+\))\s*=/;
/** They may be cells. */
const NUMBERS = /^[-\d.,、\s]*$/;

/** The text in ordinary characters and without these marks. */
export function withoutListMarks(text: string): string {
  const lines = withPlainShapes(text).split('\n');
  const items = lines.filter((line) => /[^\s:]\s*$/.test(line));
  const isDashed =
    items.length > 1 &&
    items.every((line) => DASH.test(line)) &&
    !items.every((line) => AMOUNT.test(line));
  const labels = items.flatMap((line) => LABEL.exec(line)?.[2] ?? []);
  const series = new Set(
    labels.filter((it, at) => follows(labels[at - 1], it) || follows(it, labels[at + 1])),
  );
  const withoutMark = (line: string) => {
    const item = line.replace(BULLET, '');
    const [mark = '', open, label, tightDot] = DASH.exec(item) ?? LABEL.exec(item) ?? [];
    const rest = item.slice(mark.length);
    const isCertain = label ? !open && !tightDot && !NUMBERS.test(item) : isDashed;
    return isCertain || series.has(label) || DEFINITION.test(rest) ? rest : item;
  };
  return lines.map((line) => withoutMark(line) || line).join('\n');
}

/** Whether a label is the next one: "b" after "a". */
function follows(label: string, next: string): boolean {
  return Number(next) === Number(label) + 1 || SERIES.includes(` ${label} ${next} `.toLowerCase());
}
