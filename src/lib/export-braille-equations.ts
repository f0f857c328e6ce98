/** Writes the list of a calculator as Braille ASCII, for an embosser or a file. */
import { UnicodeBraille } from '#vesko';
import { type BrailleMode, latexToBraille, textToBraille } from './vesko-helpers';

export type Line =
  /** Prose, between rules where it opens or closes a part of the list. */
  | { text: string; isFramed?: boolean }
  /** Math with the number of its item, or the cells of a table's row. */
  | { latex: readonly string[]; number?: number };

/** What a calculator with plain lines tells of them. */
interface BasicModel {
  getExpressionOrder(): readonly string[];
  getExpressionIndex(id: string): number;
  getExpressionLatex(id: string): string;
}

export function getBrailleEquationsGraphing(
  controller: { getLines(): Iterable<Line> },
  mode: BrailleMode,
): string {
  return write(controller.getLines(), mode);
}

/** `getResult` gives the result of a line as it is shown behind it. */
export function getBrailleEquationsBasic(
  model: BasicModel,
  mode: BrailleMode,
  getResult: (id: string) => string,
): string {
  const lines = model.getExpressionOrder().map((id) => {
    const latex = [model.getExpressionLatex(id) + getResult(id)];
    return { latex, number: model.getExpressionIndex(id) + 1 };
  });
  return write(lines, mode);
}

function write(lines: Iterable<Line>, mode: BrailleMode): string {
  if (mode === 'none') return '';
  const writeText = (text: string) => UnicodeBraille.toBrailleAscii(textToBraille(text, mode));
  /** What cannot be translated leaves an empty place. */
  const writeMath = (latex: string) => {
    const result = latexToBraille(latex, mode);
    return result.isError ? '' : UnicodeBraille.toBrailleAscii(result.value);
  };
  const rule = '-'.repeat(20);
  const written = [writeText('Expression List'), '', ''];
  for (const line of lines) {
    if ('text' in line) {
      const text = writeText(line.text);
      written.push(...(line.isFramed ? [rule, text, rule] : [text]));
      continue;
    }
    const { latex, number } = line;
    const math = latex.map(writeMath).join('\t');
    if (number !== undefined) {
      const label = mode === 'nemeth' ? `${writeMath(`${number}`)}_4` : writeMath(`${number}.`);
      written.push(`${label}  ${math}`);
      // A row of a table counts by its first cell.
    } else if (!math.startsWith('\t')) {
      written.push(math);
    }
  }
  return written.join('\n');
}
