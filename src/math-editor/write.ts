/** Rows to LaTeX. The text is always balanced, and reading it gives the same formula. */
import { isMoreOfName, isSymbol, lettersOf } from './rows';
import { isLetterAt } from './symbols';
import type { MathNode, Row, SymbolNode } from './tree';

/** The operator names that TeX has a command for; all others are wrapped in \operatorname. */
const COMMANDS = new Set(
  `sin cos tan cot sec csc sinh cosh tanh coth arcsin arccos arctan ln log exp min max gcd det`.split(
    ' ',
  ),
);

export function writeLatex(row: Row): string {
  let text = '';
  let last = '';
  // The scripts and primes that the reader takes for those of one symbol.
  let cluster = '';
  for (let at = 0; at < row.length; at++) {
    const node = row[at];
    let piece: string;
    if (node.k === 'sym' && node.name === 'first') {
      const start = at;
      while (isMoreOfName(row[at + 1])) at++;
      piece = writeOperator(lettersOf(row, start, at + 1));
      cluster = '';
    } else {
      piece = node.k === 'sym' ? node.c : writeNode(node);
      const joins = node.k === 'scripts' || isSymbol(node, "'");
      const isTooMuch = joins && collides(cluster, node, row[at - 1]);
      if (isTooMuch) {
        last = '{}';
        text += last;
      }
      cluster = joins && !isTooMuch ? cluster + signsOf(node) : signsOf(node);
    }
    text += separatorBetween(last, piece) + piece;
    last = piece;
  }
  return text;
}

/** The kinds of scripts and primes that the text of a node ends with. */
function signsOf(node: MathNode): string {
  if (node.k === 'command') return signsOf(node.means[node.means.length - 1]);
  if (node.k === 'big') return '_^';
  if (node.k === 'scripts') return (node.sub ? '_' : '') + (node.sup ? '^' : '');
  return isSymbol(node, "'") ? "'" : '';
}

/** The reader allows one subscript, one superscript and one run of primes. */
function collides(cluster: string, node: MathNode, previous: MathNode | undefined): boolean {
  // Scripts written directly after scripts would be read as one pair.
  if (node.k === 'scripts' && previous?.k === 'scripts') return true;
  if (isSymbol(node, "'") && isSymbol(previous, "'")) return false;
  return [...signsOf(node)].some((sign) => cluster.includes(sign));
}

function writeOperator(name: string): string {
  return COMMANDS.has(name) ? `\\${name}` : `\\operatorname{${name}}`;
}

function writeNode(node: Exclude<MathNode, SymbolNode>): string {
  switch (node.k) {
    case 'word':
      return node.cmd === 'operatorname' ? writeOperator(node.s) : `\\${node.cmd}{${node.s}}`;
    case 'frac':
      return `\\frac{${writeLatex(node.num)}}{${writeLatex(node.den)}}`;
    case 'root':
      return `\\sqrt${node.index ? `[${writeIndex(node.index)}]` : ''}{${writeLatex(node.arg)}}`;
    case 'scripts':
      return (
        (node.sub ? `_{${writeLatex(node.sub)}}` : '') +
        (node.sup ? `^{${writeLatex(node.sup)}}` : '')
      );
    case 'fence': {
      const body = writeLatex(node.body);
      return `\\left${node.open}${separatorBetween(node.open, body)}${body}\\right${node.close}`;
    }
    case 'big':
      return `${node.op}_{${writeLatex(node.lower)}}^{${writeLatex(node.upper)}}`;
    case 'raw':
      return node.s;
    case 'command':
      return writeLatex(node.means);
  }
}

/** A bracket of its own would end the index. */
function writeIndex(index: Row): string {
  const text = writeLatex(index);
  const closes = index.some((node) => node.k === 'sym' && node.c === ']');
  return closes ? `{${text}}` : text;
}

/** A command word is kept apart from a letter after it. */
function separatorBetween(before: string, after: string): string {
  if (!isLetterAt(after, 0)) return '';
  let at = before.length - 1;
  if (!isLetterAt(before, at)) return '';
  while (isLetterAt(before, at)) at--;
  return before[at] === '\\' ? ' ' : '';
}
