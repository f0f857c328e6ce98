/** The marks that worksheets, notes and chat answers set before each line: "1.", "b)", "(iii)", "•", "-". */
import { withPlainShapes } from './characters';

const DASH = /^\s*(?:[-–—*·]|o(?=\t))\s+(?=\S)/;
/** What a dash is the sign of: "- 5.00 €" or "- 5 kg", but not "- 5x". */
const AMOUNT = /^\s*[-–—](?=.*\d)(?:[\d\s\p{Sc}.,'’%°]|(?<=\s)\p{L}+)+$/u;
/** Worksheets of East Asia have no blank behind it: "(1)2x=3" and "1.y=x", but 1.5 and 1.e5 are numbers. */
const LABEL =
  /^\s*([([]?)(\d{1,3}|[a-zA-Z]|[ivx]{2,4})([.ºª°]?\)|[.\]])(?:\s+(?=\S)|(?<=\))(?=[\p{L}\d])|(?<=\d\.)(?!e[-+]?\d)(?=\p{L}))/u;
const ROMAN = 'i ii iii iv v vi vii viii ix x';

/** What no formula begins with. */
const CERTAIN_MARKS = [
  // Bullets; word processors have the last two in a font of their own.
  /^\s*[•‣◦▪▫■□●○►▶➢➤✓✔☐☑①-⑳\uf0a7\uf0b7]\s*(?=\S)/,
  // Numbers behind it may be cells.
  /^\s*\d{1,3}(?:\.\s+|、\s*)(?![-+]?[\d.,、\s]*$)/,
  // Before what is defined: "- y = 2x", "(2)f(x) = 2x".
  /^\s*(?:[-–—*·]\s+|\(\d{1,3}\)\s*)(?=(?:y|[a-zA-Z]\w*\([a-zA-Z,\s]+\))\s*=)/,
  // Without its "(", and before a value: "x)+3" is part of a formula.
  /^\s*(?:\d{1,3}|[a-zA-Z]|[ivx]{2,4})[.ºª°]?\)(?=\s-|\s*[\p{L}\p{N}√∫∑([{|$\\])\s*/u,
];

/**
 * The text in ordinary characters and, unless that is a table, without these marks, where nothing else can
 * be meant or several lines have them in a row.
 */
export function withoutListMarks(text: string, isTable?: (text: string) => boolean): string {
  const plain = withPlainShapes(text);
  if (isTable?.(plain)) return plain;
  const lines = plain.split('\n');
  const filled = lines.filter((line) => line.trim() !== '');
  const items = /:\s*$/.test(filled[0]) ? filled.slice(1) : filled;
  const isDashed = items.length > 1 && items.every((line) => DASH.test(line));
  if (isDashed && !items.every((line) => AMOUNT.test(line))) {
    return lines.map((line) => line.replace(DASH, '')).join('\n');
  }
  const labels = filled.map((line) => LABEL.exec(line) ?? undefined);
  const labelled = new Set(
    filled.filter(
      (_, at) => follows(labels[at - 1], labels[at]) || follows(labels[at], labels[at + 1]),
    ),
  );
  const withoutMark = (line: string) =>
    labelled.has(line)
      ? line.replace(LABEL, '')
      : CERTAIN_MARKS.reduce((rest, mark) => rest.replace(mark, ''), line);
  return lines.map(withoutMark).join('\n');
}

/** Whether a label is the next one of the same kind: "b)" after "a)". */
function follows(label: string[] | undefined, next: string[] | undefined): boolean {
  if (!label || !next || label[1] + label[3] !== next[1] + next[3]) return false;
  const [before, after] = [label[2], next[2]];
  if (/\d/.test(before)) return Number(after) === Number(before) + 1;
  if (ROMAN.includes(`${before} ${after}`)) return true;
  return before.length + after.length === 2 && after.charCodeAt(0) === before.charCodeAt(0) + 1;
}
