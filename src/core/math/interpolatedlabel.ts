/**
 * Labels of points. Pieces between backticks are LaTeX, and `${a_1}` stands for the value of a
 * variable.
 */
import { type LabelOptions, truncatedLatexLabel, truncatedPlainmathLabel } from '#core/lib/label';
import { Identifier, List } from '#parsenodes';
import { defaultPolicy } from './policy';
import type { SymbolFrame } from './symbolframe';
import { ValueType } from './types';

/** A variable in a label: its symbol, and how it was written. */
export interface LabelReference {
  symbol: string;
  str: string;
}

/** A stretch of plain text or of math, cut at its references. */
export interface LabelChunk {
  raw: string;
  parts: (string | LabelReference)[];
}

const referencePattern = /\$\{([a-z]\d*|[a-z]_[a-z\d]+|[a-z]_\{[a-z\d]+\})\}/gi;
const labelOptions: LabelOptions = { bigCutoff: 1e7, digits: 8 };

export function classifyLabelText(text: string): 'text' | 'latex' | 'mixed' {
  const backticks = text.split('`').length - 1;
  if (backticks < 2) return 'text';
  return backticks === 2 && text.startsWith('`') && text.endsWith('`') ? 'latex' : 'mixed';
}

/**
 * Cuts a label into plain and math pieces; the backticks stay, and the last may lack its partner.
 */
export function chunkLabel(text: string): string[] {
  return text.match(/`[^`]*`?|[^`]+/g) ?? [''];
}

export function parse(text: string): LabelChunk[] {
  return chunkLabel(text).map((raw) => ({ raw, parts: findReferences(raw) }));
}

function findReferences(raw: string): LabelChunk['parts'] {
  const parts: LabelChunk['parts'] = [];
  let end = 0;
  for (const { 0: str, 1: name, index } of raw.matchAll(referencePattern)) {
    if (index > end) parts.push(raw.slice(end, index));
    const symbol = name.replace(/[{}]/g, '').replace(/^([a-z])(\d+)$/i, '$1_$2');
    parts.push({ symbol, str });
    end = index + str.length;
  }
  if (end < raw.length) parts.push(raw.slice(end));
  return parts;
}

/** The label of one point: a list in it gives the element at the point's place in its own list. */
export function interpolate(
  chunks: readonly LabelChunk[],
  frame: SymbolFrame,
  listIndex: number,
): string {
  return chunks
    .map(({ raw, parts }) => {
      const isMath = classifyLabelText(raw) === 'latex';
      const write = (value: number | undefined) => {
        if (!isMath)
          return value === undefined ? '?' : truncatedPlainmathLabel(value, labelOptions);
        return `{${value === undefined ? '?' : truncatedLatexLabel(value, labelOptions)}}`;
      };
      return parts
        .map((part) => (typeof part === 'string' ? part : write(lookUp(part, frame, listIndex))))
        .join('');
    })
    .join('');
}

function lookUp(
  { symbol }: LabelReference,
  frame: SymbolFrame,
  listIndex: number,
): number | undefined {
  const tree = new Identifier(symbol).tryGetConcreteTree(defaultPolicy, frame);
  const element =
    tree instanceof List && tree.valueType === ValueType.ListOfNumber ? tree.args[listIndex] : tree;
  const value = element?.asValue();
  return typeof value === 'number' ? value : undefined;
}
