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

/** A word between two conditions. */
export const isConjunction = (text: string) => text === 'and' || text === 'or';

/** The first word in a tree. `isName` says that the tree stands where something gets its name. */
export function findWord(tree: SurfaceNode, isName = false): Word | undefined {
  const open = [{ node: tree, isName }];
  for (let next = open.pop(); next; next = open.pop()) {
    const factors = factorsOf(next.node);
    const word = wordAmong(factors, next.isName);
    if (word) return word;
    for (const factor of factors.reverse()) {
      const hasParameters = next.isName && (factor.type === 'Call' || factor.type === 'Seq');
      const parts = partsOf(factor).map((node, index) => ({
        node,
        isName:
          factor.type === 'Equals'
            ? index === 0
            : hasParameters && (node.type === 'Seq' || isUsed(node)),
      }));
      for (const part of parts.reverse()) open.push(part);
    }
  }
  return undefined;
}

/** Whether the text behind a parameter uses it, as in f(time)=2time. But a(cat)=x can be a line. */
export function isUsed({ span }: SurfaceNode): boolean {
  return span.input.includes(slice(span), span.end);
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
    const gap = next && factor.span.input.slice(factor.span.end, next.span.start).trim();
    // A sign or a blank that was typed ends a word, but not the one behind the name of a command.
    const goesOn =
      (factor.type === 'Letter' || factor.type === 'Cmd') &&
      gap === '' &&
      spellingOf(factor) &&
      spellingOf(next);
    if (goesOn) continue;
    // What cdf lacks says more about normalcdf(1,2,0,1).
    const isFront = !isName && next && isCallOfOwn(next) && next.span.start === factor.span.end;
    if (isFront) {
      run = [];
      continue;
    }
    const text = run.map(spellingOf).join('');
    // Between blanks and values, as in x=2 or 3.
    if (isConjunction(text) && index >= run.length && gap?.startsWith('\\space')) {
      return { text, isFunction: false };
    }
    const last = factor.type === 'Superscript' ? factor.args[0] : factor;
    if (isWord(run, text, isName) || (isName && factors.length === 1 && isOwnFunction(last))) {
      const isFunction = last.type === 'Call' && !isName;
      // The x of y=slopex+2 is no part of the word.
      return { text: isName || isFunction ? text : text.replace(/(?<!ma)x$/, ''), isFunction };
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

/** max=5 wants to define what the language has. */
function isOwnFunction(node: SurfaceNode): boolean {
  return node.type === 'Cmd' && isBuiltInFunction(node.val);
}

function isCallOfOwn(node: SurfaceNode): boolean {
  return node.type === 'Call' && isOwnFunction(node.args[0]) && !isSilent(node.args[0]);
}

/** Functions that need no parentheses, and signs, say nothing: y=ab\sin\pi x. */
function isSilent(node: SurfaceNode): boolean {
  return node.type === 'Cmd' && (inverses.has(node.val) || ['ln', 'log', 'pi'].includes(node.val));
}

/** In a formula. Of products such as mgh, abcd, kaex, mgsina and Pert, few look so. */
const wordInFormula = /^(?=.+[aeiou][a-wyz])[a-wyz]{4,30}x?$/;
/** Where a name is expected: age=12, angle=30, TIME=3. But mga=F, EAL=FL and kaxy=1 are products. */
const wordAsName =
  /^(?=\D{4})(?!.*xy?\d*$)(.[a-z]*[aeiou]|[A-Z]+[AEIOU])|^(.[aeiou]|[aeiou].(?=e))[a-z]$/;

function isWord(run: readonly SurfaceNode[], text: string, isName: boolean): boolean {
  // Nobody calls a value "for": [k^2 for k=[1...5]] is meant as a list.
  if (run.length === 1 || text === 'for') return false;
  // Without parentheses, the function is none.
  if (/.max$/.test(text)) return true;
  const last = run[run.length - 1];
  const isCalled = last.type === 'Call';
  if (isCalled) {
    const parameters = unwrapSeq(last.args[1]);
    // Nobody defines a product: fnc(x)=x^2.
    const isDefinition = isName && run.length > 2 && parameters.every(isIdentifier);
    if (parameters.length > 1 || isDefinition) return true;
  }
  // Few words go on so shortly behind a function. In a formula, \cos t is none.
  if ((isName || isCalled) && /^(cost|second|sqr)|sine|sinus/.test(text)) return true;
  const letters = run.map((node) => (isSilent(node) ? '' : spellingOf(node))).join('');
  return wordInFormula.test(letters) || (isName && letters === text && wordAsName.test(text));
}
