/** Formulas in words, for screen readers. */
import type { Rules } from './names';
import { isDigit, isLetter, lettersOf } from './rows';
import { plainText, symbolOf } from './symbols';
import type { MathNode, Row } from './tree';

export function speak(row: Row, rules: Rules): string {
  const words: string[] = [];
  for (let at = 0; at < row.length; ) at = speakFrom(row, at, rules, words);
  return words.join(' ');
}

/** The words for a block of a formula; an empty one is named as such. */
export function speakBlock(row: Row, rules: Rules): string {
  return speak(row, rules) || 'blank';
}

/** Speaks one number, name or node and answers where the next one starts. */
function speakFrom(row: Row, at: number, rules: Rules, words: string[]): number {
  const node = row[at];
  if (node.k !== 'sym') {
    words.push(speakNode(node, rules));
    return at + 1;
  }
  let end = at + 1;
  if (node.name === 'first') {
    while (isMore(row[end])) end++;
    const name = lettersOf(row, at, end);
    words.push(rules.names.get(name) ?? name);
    return end;
  }
  if (isDigit(node) || (node.c === '.' && isDigit(row[end]))) {
    while (isDigit(row[end]) || (isPoint(row[end]) && isDigit(row[end + 1]))) end++;
    words.push(row.slice(at, end).map(characterOf).join(''));
    return end;
  }
  if (node.c === '-') words.push(isSign(row, at) ? 'negative' : 'minus');
  else if (symbolOf(node.c).spoken) words.push(symbolOf(node.c).spoken);
  return end;
}

function isMore(node: MathNode | undefined): boolean {
  return node?.k === 'sym' && node.name === 'more';
}

function isPoint(node: MathNode | undefined): boolean {
  return node?.k === 'sym' && node.c === '.';
}

function characterOf(node: MathNode): string {
  return node.k === 'sym' ? node.c : '';
}

/** Whether a minus belongs to the number after it. */
function isSign(row: Row, at: number): boolean {
  const before = row[at - 1];
  if (before === undefined || before.k === 'big') return true;
  return before.k === 'sym' && /operator|relation|comma|colon|open/.test(symbolOf(before.c).kind);
}

function speakNode(node: Exclude<MathNode, { k: 'sym' }>, rules: Rules): string {
  const inner = (row: Row) => speakBlock(row, rules);
  switch (node.k) {
    case 'word':
      return plainText(node.s, node.cmd === 'text');
    case 'raw':
      return node.s;
    case 'command':
      return speak(node.means, rules);
    case 'frac': {
      const text = `${inner(node.num)} over ${inner(node.den)}`;
      return isShort(node.num) && isShort(node.den)
        ? text
        : `start fraction, ${text}, end fraction`;
    }
    case 'root': {
      const kind = node.index ? `root with index ${inner(node.index)}` : 'square root';
      return `${kind} of ${inner(node.arg)}, end root`;
    }
    case 'scripts': {
      const sub = node.sub && speakSubscript(node.sub, rules);
      const sup = node.sup && speakPower(node.sup, rules);
      return [sub, sup].filter(Boolean).join(' ');
    }
    case 'fence': {
      if (node.open === '|' && node.close === '|') {
        return `absolute value of ${inner(node.body)} end absolute value`;
      }
      const sides = [node.open, node.close].map((side) =>
        side === '.' ? '' : symbolOf(side).spoken,
      );
      return [sides[0], speak(node.body, rules), sides[1]].filter(Boolean).join(' ');
    }
    case 'big': {
      const kind = { '\\sum': 'sum', '\\prod': 'product', '\\int': 'integral' }[node.op];
      if (node.lower.length + node.upper.length === 0) return kind;
      return `${kind} from ${inner(node.lower)} to ${inner(node.upper)} of`;
    }
  }
}

/** One number or one symbol. */
function isShort(row: Row): boolean {
  return (
    row.length > 0 &&
    row.every((node, _, { length }) =>
      length === 1 ? node.k === 'sym' : isDigit(node) || isPoint(node),
    )
  );
}

function speakSubscript(row: Row, rules: Rules): string {
  if (row.length > 0 && row.every((node) => isLetter(node) || isDigit(node))) {
    return `sub ${row.map(characterOf).join('')}`;
  }
  return isShort(row) ? `sub ${speak(row, rules)}` : `subscript ${speakBlock(row, rules)} baseline`;
}

function speakPower(row: Row, rules: Rules): string {
  const digit = row.length === 1 ? characterOf(row[0]) : '';
  if (digit === '2') return 'squared';
  if (digit === '3') return 'cubed';
  return `superscript ${speakBlock(row, rules)} baseline`;
}
