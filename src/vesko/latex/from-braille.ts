/** How names and symbols that were read from braille are written as LaTeX. */
import { findGreek } from '../greek';
import { containsValue, functionCommands, getAutoOperator } from '../names';

interface Node {
  type: string;
  value?: unknown;
}

/**
 * The letters from a place on, with the operator names among them marked. The index of a variable is a
 * word of its own: in x_max, there is no maximum.
 */
export function readLetters(nodes: readonly Node[], at: number, isIndex: boolean) {
  let end = at;
  while (nodes[end]?.type === 'terminal' && /[a-z]/i.test(String(nodes[end].value))) end++;
  const { modified, terminalCount, value } = getAutoOperator(nodes.slice(at, end));
  const letters = nodes.slice(at, at + terminalCount).map((node) => node.value);
  return {
    count: terminalCount,
    latex: isIndex ? letters.join('') : value,
    hasName: modified && !isIndex,
  };
}

/** The LaTeX of a command; `isName` tells whether a blank may follow that is no part of the formula. */
export function writeCommand(value: string, next: Node | undefined, isIndex: boolean) {
  const name = value.slice(1).trim();
  if (isIndex && functionCommands.has(name)) return { latex: name, isName: false };
  if (next?.type === 'terminal' && /[a-z]/.test(String(next.value))) {
    return { latex: name, isName: false };
  }
  return { latex: containsValue(name) ? `\\operatorname{${name}}` : value, isName: true };
}

/** Whether a subscript after the node is the index of a variable. */
export function isVariable({ type, value }: Node): boolean {
  return (
    (type === 'terminal' && /^[a-zA-Z]$/.test(String(value))) ||
    (type === 'expression' && findGreek(String(value).trim()) !== undefined)
  );
}

/** Drops the blank that only kept a command apart from what could have followed. */
export function trimEnd(latex: string): string {
  return latex.replace(/([^\\]) $/, '$1');
}
