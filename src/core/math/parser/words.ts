/**
 * Words where names are expected. A name is a single letter with an index, so "time" reads as a product and
 * "cost" as a cosine. Either can be meant: this is asked once a statement has turned out to be wrong.
 */
import { latexToIdentifier } from '#core/lib/label';
import { inverses } from '#core/math/inverses';
import { isBuiltInFunction } from '#core/math/parsenode/builtinfunction';
import { slice } from './input-span';
import { isIdentifier, type SurfaceNode, unwrapSeq } from './surface-node';

export interface Word {
  text: string;
  /** Whether a function of that name is called. */
  isFunction: boolean;
}

/** The first word in a tree. `isName` says that the tree stands where something gets its name. */
export function findWord(tree: SurfaceNode, isName = false): Word | undefined {
  const open = [{ node: tree, isName }];
  for (let next = open.pop(); next; next = open.pop()) {
    const factors = factorsOf(next.node);
    const word = wordAmong(factors, next.isName);
    if (word) return word;
    for (const factor of factors.reverse()) {
      const isParameter = next.isName && (factor.type === 'Call' || factor.type === 'Seq');
      const parts = partsOf(factor).map((node, index) => ({
        node,
        isName: isParameter || (factor.type === 'Equals' && index === 0),
      }));
      for (const part of parts.reverse()) open.push(part);
    }
  }
  return undefined;
}

function partsOf(node: SurfaceNode): SurfaceNode[] {
  if (node.type === 'Call') return [node.args[1]];
  if (node.type === 'InequalityChain') return [node.first, ...node.chain.flatMap((it) => it.args)];
  return 'args' in node ? (node.args as SurfaceNode[]) : [];
}

/** The factors of a product in their order, with the functions that have no parentheses among them. */
function factorsOf(tree: SurfaceNode): SurfaceNode[] {
  const factors: SurfaceNode[] = [];
  const open = [tree];
  for (let node = open.pop(); node; node = open.pop()) {
    switch (node.type) {
      case 'Juxt':
      case 'Mul':
      case 'Div':
      case 'ImplicitCall':
        open.push(node.args[1], node.args[0]);
        break;
      default:
        factors.push(node);
    }
  }
  return factors;
}

function wordAmong(factors: readonly SurfaceNode[], isName: boolean): Word | undefined {
  let run: SurfaceNode[] = [];
  for (const [index, factor] of factors.entries()) {
    run.push(factor);
    const next = factors[index + 1];
    // A sign or a blank that was typed ends a word, but not the one behind the name of a command.
    const goesOn =
      (factor.type === 'Letter' || factor.type === 'Cmd') &&
      next &&
      factor.span.input.slice(factor.span.end, next.span.start).trim() === '' &&
      spellingOf(factor) &&
      spellingOf(next);
    if (goesOn) continue;
    const text = run.map(spellingOf).join('');
    if (isWord(run, text, isName)) {
      const last = factor.type === 'Superscript' ? factor.args[0] : factor;
      return { text, isFunction: last.type === 'Call' && !isName };
    }
    run = [];
  }
  return undefined;
}

/** What the editor makes of letters, apart from functions: "capital" has a π, and "answer" the last result. */
const autoWords = ['pi', 'ans'];

/** What a factor adds to a word. Some can only end one, and some have no part in any. */
function spellingOf(factor: SurfaceNode): string {
  switch (factor.type) {
    case 'Letter':
      return factor.val;
    case 'Cmd':
      // Some are known under another name: "variance".
      return autoWords.includes(factor.val) || isBuiltInFunction(factor.val)
        ? latexToIdentifier(slice(factor.span))
        : '';
    case 'Subscript':
      return spellingOf(factor.args[0]) + factor.args[1].val;
    case 'Superscript':
      // There is no word in y=abxe^{-x}.
      return factor.args[1].type === 'Decimal' ? spellingOf(factor.args[0]) : '';
    case 'Call':
      return factor.args[0].type === 'Cmd' ? '' : spellingOf(factor.args[0]);
    default:
      return '';
  }
}

/** Functions that need no parentheses, and signs, say nothing: y=ab\sin\pi x. */
function isSilent(node: SurfaceNode): boolean {
  return node.type === 'Cmd' && (inverses.has(node.val) || ['ln', 'log', 'pi'].includes(node.val));
}

function isWord(run: readonly SurfaceNode[], text: string, isName: boolean): boolean {
  const last = run[run.length - 1];
  if (run.length === 1) return isName && last.type === 'Cmd' && isBuiltInFunction(last.val);
  const isCalled = last.type === 'Call';
  if (isCalled) {
    const [argument, ...more] = unwrapSeq(last.args[1]);
    // Nobody multiplies by (9) or defines a product: sqr(9), sqr(x)=x^2.
    const isNoFactor = argument?.type === 'Decimal' || (isName && isIdentifier(argument));
    if (more.length > 0 || (isNoFactor && run.length > 2)) return true;
  }
  // Few words go on so shortly behind a function. In a formula, \cos t is none.
  if ((isName || isCalled) && /^(cost|second)|sine|sinus/.test(text)) return true;
  // Products such as mgh and abcd rarely have a vowel behind the first letter.
  const letters = run.map((node) => (isSilent(node) ? '' : spellingOf(node))).join('');
  const pattern = isName ? /^(?=...).+[aeiou]|^(?=....).+[AEIOU]/ : /^(?=....).+[aeiou]/;
  return pattern.test(letters);
}
