/** Rows to LaTeX. The text is always balanced, and reading it gives the same formula. */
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
  // A cluster is the scripts and primes after one symbol; the reader allows one of each.
  let cluster: Cluster | undefined;
  for (let at = 0; at < row.length; at++) {
    const node = row[at];
    let piece: string;
    if (node.k === 'sym' && node.name === 'first') {
      const start = at;
      while (isMore(row[at + 1])) at++;
      piece = writeName(row as readonly SymbolNode[], start, at + 1);
      cluster = undefined;
    } else {
      piece = node.k === 'sym' ? node.c : writeNode(node);
      const joined = joinCluster(cluster, node, row[at - 1]);
      if (joined === 'too many') {
        last = '{}';
        text += last;
        cluster = joinCluster(undefined, node, undefined) as Cluster;
      } else cluster = joined;
    }
    text += separatorBetween(last, piece) + piece;
    last = piece;
  }
  return text;
}

interface Cluster {
  sub: boolean;
  sup: boolean;
  primes: boolean;
}

function joinCluster(
  before: Cluster | undefined,
  node: MathNode,
  previous: MathNode | undefined,
): Cluster | undefined | 'too many' {
  if (node.k === 'big') return { sub: true, sup: true, primes: false };
  if (node.k === 'command')
    return joinCluster(undefined, node.means[node.means.length - 1], undefined);
  if (node.k === 'scripts') {
    const { sub = false, sup = false, primes = false } = before ?? {};
    // Scripts written directly after scripts would be read as one pair.
    if (previous?.k === 'scripts' || (sub && node.sub) || (sup && node.sup)) return 'too many';
    return { sub: sub || !!node.sub, sup: sup || !!node.sup, primes };
  }
  if (node.k === 'sym' && node.c === "'") {
    const again = previous?.k === 'sym' && previous.c === "'";
    if (before?.primes && !again) return 'too many';
    return { sub: before?.sub ?? false, sup: before?.sup ?? false, primes: true };
  }
  return undefined;
}

function isMore(node: MathNode | undefined): boolean {
  return node?.k === 'sym' && node.name === 'more';
}

function writeName(row: readonly SymbolNode[], from: number, to: number): string {
  let name = '';
  for (let at = from; at < to; at++) name += row[at].c;
  return writeOperator(name);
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

function isLetterAt(text: string, at: number): boolean {
  const code = text.charCodeAt(at) | 32;
  return code >= 97 && code <= 122;
}
