/** Questions about neighbours in a row: where an operand ends, which letters form one run. */
import { nameLengthAt, type Rules } from './names';
import { isLetterAt, type SymbolKind, symbolOf } from './symbols';
import type { MathNode, Row, SymbolNode } from './tree';

/** The closing side of each bracket that can stand without \left. */
export const PARTNERS = new Map([
  ['(', ')'],
  ['[', ']'],
  ['\\{', '\\}'],
  ['|', '|'],
]);

const PLAIN = new Map<string, SymbolNode>();
const FIRST = new Map<string, SymbolNode>();
const MORE = new Map<string, SymbolNode>();

/** The node of a symbol. Nodes without blocks carry nothing of their own, so rows share them. */
export function symbolNode(c: string, name?: SymbolNode['name']): SymbolNode {
  const shared = name === undefined ? PLAIN : name === 'first' ? FIRST : MORE;
  let node = shared.get(c);
  if (!node) {
    node = name === undefined ? { k: 'sym', c } : { k: 'sym', c, name };
    // Only letters, digits and the table's symbols come often enough to be kept.
    if (c.length === 1 ? c < '\u0080' : symbolOf(c).kind !== 'plain') shared.set(c, node);
  }
  return node;
}

export function symbolNodes(text: string): MathNode[] {
  return Array.from(text, (it) => symbolNode(it));
}

export function isLetter(node: MathNode | undefined): boolean {
  return node?.k === 'sym' && node.c.length === 1 && isLetterAt(node.c, 0);
}

export function isDigit(node: MathNode | undefined): boolean {
  return node?.k === 'sym' && node.c.length === 1 && node.c >= '0' && node.c <= '9';
}

export function isNumberPart(node: MathNode | undefined): boolean {
  return isDigit(node) || isSymbol(node, '.');
}

/** Whether an operand begins behind a symbol of this kind. */
export function awaitsOperand(kind: SymbolKind): boolean {
  switch (kind) {
    case 'operator':
    case 'relation':
    case 'comma':
    case 'colon':
    case 'dots':
    case 'percent':
    case 'blank':
    case 'open':
      return true;
    default:
      return false;
  }
}

/** Whether an operand cannot reach back over this node: operators, commas, blanks, sums and the like. */
export function separates(row: Row, at: number): boolean {
  const node = row[at];
  if (node.k === 'big' || isDerivative(node)) return true;
  if (node.k !== 'sym') return false;
  if (awaitsOperand(symbolOf(node.c).kind)) return true;
  return node.c === '.' && isSymbol(row[at - 1], '.') && isSymbol(row[at - 2], '.');
}

/** "d/dx" with any variable, which may carry an index. It works on what follows. */
export function isDerivative(node: MathNode): boolean {
  if (node.k !== 'frac' || !isD(node.num[0]) || node.num.length > 1) return false;
  return node.den.length > 1 && node.den.length === endOfDifferential(node.den);
}

/** The end of the "dx" that a row begins with; 0 when it begins otherwise. */
export function endOfDifferential(row: Row): number {
  const [first, variable, index] = row;
  if (!isD(first) || variable?.k !== 'sym' || symbolOf(variable.c).kind !== 'variable') return 0;
  return index?.k === 'scripts' && !index.sup ? 3 : 2;
}

/** A letter that may carry an index: "x" and "\\theta", but none of "sin". */
export function isVariable(node: MathNode | undefined): boolean {
  return node?.k === 'sym' && !node.name && symbolOf(node.c).kind === 'variable';
}

/** The "d" of "dx", which belongs to no name. */
export function isD(node: MathNode | undefined): boolean {
  return node?.k === 'sym' && node.c === 'd' && !node.name;
}

export function isSymbol(node: MathNode | undefined, c: string): boolean {
  return node?.k === 'sym' && node.c === c;
}

/** The place before the blanks that end at a place. */
export function beforeBlanks(row: Row, at: number): number {
  let end = at;
  while (isBlank(row[end - 1])) end--;
  return end;
}

/** An equals sign, "<" and the like. */
export function isComparison(node: MathNode): boolean {
  return node.k === 'sym' && symbolOf(node.c).kind === 'relation';
}

function isBlank(node: MathNode | undefined): boolean {
  return node?.k === 'sym' && symbolOf(node.c).kind === 'blank';
}

/** Whether a complete value stands before a place: something, and not a function still without its argument. */
export function endsValue(row: Row, at: number): boolean {
  let last = at - 1;
  while (row[last]?.k === 'scripts') last--;
  if (last < 0 || separates(row, last)) return false;
  const node = row[last];
  const isName = node.k === 'sym' ? node.name !== undefined : isFunctionWord(node);
  return !isName || isProperty(row, last);
}

/** Whether the name that ends with a node needs no argument, as in "L.total". */
function isProperty(row: Row, last: number): boolean {
  let first = last;
  while (isMoreOfName(row[first])) first--;
  return isSymbol(row[first - 1], '.') && first > 1 && !isNumberPart(row[first - 2]);
}

/** Whether a function name ends before a place. */
function awaitsArgument(row: Row, at: number): boolean {
  return at > 0 && !separates(row, at - 1) && !endsValue(row, at);
}

/** Whether the blank behind a function name ends before a place. */
export function opensArgument(row: Row, at: number): boolean {
  return isSymbol(row[at - 1], '\\space') && awaitsArgument(row, at - 1);
}

/** Where the operand before a place begins, or the function that it is the argument of: "2 sin x". */
export function operandStart(row: Row, at: number, withFunction: boolean): number {
  let from = at;
  while (from > 0 && (!separates(row, from - 1) || (withFunction && opensArgument(row, from)))) {
    from--;
  }
  return from;
}

/** What a row holds without the round bracket around all of it; a point keeps its own. */
export function withoutBrackets(row: Row): Row {
  const [only, more] = row;
  if (only?.k !== 'fence' || more || only.open + only.close !== '()') return row;
  const isPoint = only.body.some((it) => it.k === 'sym' && symbolOf(it.c).kind === 'comma');
  return isPoint || !endsValue(only.body, only.body.length) ? row : only.body;
}

/** The sign that "<" or ">" and an equals sign after it make together. */
export function comparisonOf(before: MathNode | undefined, after: MathNode | undefined) {
  if (before?.k !== 'sym' || after?.k !== 'sym' || after.c !== '=') return undefined;
  return before.c === '<' ? symbolNode('\\le') : before.c === '>' ? symbolNode('\\ge') : undefined;
}

/** Whether the operator name that ends before a place is "log", whose subscript is a number. */
export function followsLog(row: Row, at: number): boolean {
  return (
    at >= 3 &&
    isNamed(row[at - 1], 'g', 'more') &&
    isNamed(row[at - 2], 'o', 'more') &&
    isNamed(row[at - 3], 'l', 'first')
  );
}

function isNamed(node: MathNode, c: string, name: 'first' | 'more'): boolean {
  return node.k === 'sym' && node.c === c && node.name === name;
}

/** Whether a node is the name of a function that is no marked letters. */
export function isFunctionWord(node: MathNode | undefined): boolean {
  return node?.k === 'word' && node.s !== 'ans';
}

/** Whether a node goes on with the operator name that the one before it belongs to. */
export function isMoreOfName(node: MathNode | undefined): boolean {
  return node?.k === 'sym' && node.name === 'more';
}

/** The end of the number, name, row of dots or node that starts at a place. */
export function wordEnd(row: Row, at: number, to = row.length): number {
  let end = at + 1;
  const isDigitAt = (place: number) => place < to && isDigit(row[place]);
  const isPointAt = (place: number) => place < to && isSymbol(row[place], '.');
  if (isPointAt(at) && isPointAt(at + 1) && isPointAt(at + 2)) return at + 3;
  if (isDigitAt(at) || (isPointAt(at) && isDigitAt(end))) {
    while (isDigitAt(end) || (isPointAt(end) && !isPointAt(end + 1))) end++;
  } else while (end < to && isMoreOfName(row[end])) end++;
  return end;
}

/** The start of the number, name or node that ends at a place. */
export function wordStart(row: Row, at: number): number {
  let start = 0;
  for (let end = wordEnd(row, 0); end < at; end = wordEnd(row, end)) start = end;
  return start;
}

/** The limits of the run of adjacent letters around a place. */
export function runAround(row: Row, at: number): [from: number, to: number] {
  let from = at;
  let to = at;
  while (isLetter(row[from - 1])) from--;
  while (isLetter(row[to])) to++;
  return [from, to];
}

export function lettersOf(row: Row, from: number, to: number): string {
  let text = '';
  for (let at = from; at < to; at++) text += (row[at] as SymbolNode).c;
  return text;
}

/** Appends letters to a row, with the operator names among them marked. */
export function pushLetters(row: MathNode[], letters: string, rules: Rules): void {
  for (let at = 0; at < letters.length; at++) {
    const length = nameLengthAt(letters, at, rules);
    if (length > 0) {
      pushName(row, letters.slice(at, at + length));
      at += length - 1;
    } else row.push(symbolNode(letters[at]));
  }
}

export function pushName(row: MathNode[], name: string): void {
  for (let at = 0; at < name.length; at++) {
    row.push(symbolNode(name[at], at === 0 ? 'first' : 'more'));
  }
}

/** Finds the operator names anew in the run of letters around a place. */
export function markRunAround(row: Row, at: number, rules: Rules): Row {
  const [from, to] = runAround(row, at);
  if (from === to) return row;
  const marked: MathNode[] = row.slice(0, from);
  pushLetters(marked, lettersOf(row, from, to), rules);
  if (marked.every((node, index) => node === row[index])) return row;
  for (let index = to; index < row.length; index++) marked.push(row[index]);
  return marked;
}

/** Finds the operator names in a row whose letters stood as plain ones so far. */
export function markRuns(row: Row, rules: Rules): Row {
  let marked = row;
  for (let at = 0; at < row.length; at++) {
    if (isLetter(row[at]) && !isLetter(row[at - 1])) marked = markRunAround(marked, at, rules);
  }
  return marked;
}
