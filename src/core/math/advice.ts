/**
 * What people write as on paper or in other programs, and what they are told. Only a formula that has failed, or
 * shows nothing, is looked up here: no formula that works can meet advice. Where no row fits, the message of
 * before stays.
 */
import { canBeTyped, nameColumns, tryFit, tryName, tryNumber, tryPart } from './advice/answers';
import { COMPARISON, INTERVAL } from './advice/conditions';
import { typedText } from './advice/typed-text';
import { isCalled, isFunctionName, isKnown, isWord } from './advice/words';
import * as errors from './errormsg';
import { Base, ErrorNode } from './parsenode/base';
import type { SymbolFrame } from './symbolframe';

/** Where a formula stands. A row can have a graph and notes around it, at least definitions, or only numbers. */
export type Place = 'graph' | 'definitions' | 'numbers' | 'heading' | 'cell';

/** A formula that needs advice. */
export interface Spot {
  place: Place;
  latex: string;
  /** The id of the message that is shown, if there is any. */
  failure: string;
  /** What names mean to the formula. */
  frame: SymbolFrame;
  /** The names of the columns of each table; of a heading, those of its own. */
  tables(): readonly (readonly string[])[];
}

interface Advice {
  /** What somebody writes, as the editor gives it, and what it is answered. */
  example: readonly [written: string, told: string];
  places: readonly Place[];
  /** The messages in whose place it is told, all of them if none are given. Nothing shown is "". */
  instead?: RegExp;
  /** The text as it was typed. */
  written: RegExp;
  /** What to type instead, where $1 is the first group, or the answer, if the match gets one. */
  tell: string | ((match: RegExpExecArray, spot: Spot) => ErrorNode | false | undefined);
}

const ROWS: readonly Place[] = ['graph', 'definitions', 'numbers'];
const WITH_NAMES: readonly Place[] = ['graph', 'definitions'];

/** Signs of other programs, and how the same is typed here. */
const SIGNS = new Map([
  ['=<', '<='],
  ['=>', '>='],
  [':=', '='],
  ['**', '2^3'],
]);

/** Their functions, and the names of ours, which take the same arguments, or else an example. */
const FUNCTIONS = new Map([
  ['average', 'mean'],
  ['avg', 'mean'],
  ['mittelwert', 'mean'],
  ['moyenne', 'mean'],
  ['media', 'mean'],
  ['promedio', 'mean'],
  ['std', 'stdev'],
  // Spreadsheets write SQRT.
  ['sqrt', 'sqrt'],
  ['count', 'length'],
  ['binom', 'nCr'],
  ['pow', '2^3'],
  ['normalcdf', 'normaldist(0,1).cdf(-1,1)'],
  ['normcdf', 'normaldist(0,1).cdf(-1,1)'],
  ['binomcdf', 'binomialdist(20,0.5).cdf(0,15)'],
]);

/** The first row with an answer counts, so those that know more come before those that name a word. */
export const ADVICE: Record<string, Advice> = {
  'text belongs in a note': {
    example: ['Price\\space of\\space a\\space taxi', 'text-is-no-formula'],
    places: ['graph'],
    // 2 plus 3 and average 3 4 8 are tasks.
    written:
      /^(?![\d ]*\p{L}+\(|.*\(x\)|\d.*\d$|.*(?:\d+[ ,;]+){2}\d)(?=.*\p{L})[\p{L}\d\p{Sc}#' .,:;!?()-]+$/gu,
    tell([text]) {
      const words = text.match(/\p{L}+/gu)!;
      if (!words.some((it) => isWord(it, words.length > 1))) return undefined;
      // "circle" and "slope" are wishes, and no titles.
      return /^\p{Ll}+$/u.test(text) ? errors.unrecognizedSymbol(text) : errors.textIsNoFormula();
    },
  },
  'a task in words': {
    example: ['solve\\space x^2=9', 'function-not-defined solve'],
    places: WITH_NAMES,
    written: /^(?:(?:\p{L}{1,3}|[\d./]+) )*(\p{L}+)[ :](?![\p{L} ]*\p{L}{2,}=)/gu,
    tell: ([, word]) => isWord(word, true) && errors.unknownWord(word),
  },

  'a point has a comma, and brackets only': {
    example: ['A\\left(2|3\\right)', 'malformed-point'],
    places: ['graph'],
    instead: /unrecognized-symbol|function-not-defined|unexpected-symbol/,
    // P(A|B) is a chance, and N(0,1) a distribution.
    written:
      /^(?:(?:[A-MO-Z](?:_\w+)?|[Pp][ou]i?n[kt]t?o?)?[=: ]*\([^()A-Z]*[,;|][^()A-Z]*\)[,; ]*)+$/g,
    tell: errors.malformedPoint,
  },
  'a vector is written as a point': {
    example: ['v=<3,4>', 'malformed-point'],
    places: ['graph'],
    instead: /missing-operand/,
    written: /^(?:\w+=)?<[^<>]+,[^<>]+>$/g,
    tell: errors.malformedPoint,
  },
  'the coordinates of a point have one pair of brackets': {
    example: ['x=\\cos(t),\\space y=\\sin(t)', 'wrong-arity-supplement (cos(t),sin(t))'],
    places: ['graph'],
    written: /^x=([^=<>xy,;]+?)[,; ]+(?:\p{L}{2,} )?y=([^=<>xy,;]+)$/gu,
    tell: ([text, x, y], { latex }) => canBeTyped(text, latex) && errors.tryTyping(`(${x},${y})`),
  },
  'the functions of a path have names of their own': {
    example: [
      '\\left(x\\left(t\\right),y\\left(t\\right)\\right)',
      'wrong-arity-supplement (f(t),g(t))',
    ],
    places: ['graph'],
    written: /^\(x\((\w)\),y\(\1\)\)$/g,
    tell: '(f($1),g($1))',
  },
  'a sequence is a function': {
    example: ['a_{n}=2n+1\na_{5}', 'wrong-arity-supplement a(n)=2n+1'],
    places: ['graph'],
    written: /(?<!\w)([a-z])_\d+(?!\w)/g,
    tell([name, letter], { frame }) {
      const rule = frame.get(`${letter}_n`);
      const isSequence = rule instanceof Base && rule.dependsOn('n');
      return isSequence && !frame.has(name) && errors.tryTyping(`${letter}(n)=2n+1`);
    },
  },
  'a differential equation has no graph': {
    example: ['\\frac{dy}{dx}=2x', 'unrecognized-symbol dy/dx'],
    places: ['graph'],
    instead: /variables/,
    written: /^d\w\/d\w(?==)/g,
    tell: ([slope]) => errors.unrecognizedSymbol(slope),
  },
  'some signs are written otherwise': {
    example: ['y=<2x+1', 'wrong-arity-supplement <='],
    places: WITH_NAMES,
    instead: /missing-operand/,
    written: /=[<>]|\*\*|:=/g,
    tell: ([sign]) => errors.tryTyping(SIGNS.get(sign)!),
  },
  'a colon divides nothing': {
    example: ['12:4', 'wrong-arity-supplement 12/4'],
    places: ROWS,
    instead: /unexpected-symbol/,
    // In g:2x+y=5 a line has a name, f(x):2x+1 lacks a "=", and [1:5] is a list.
    written: /(?<=^(?!\p{L}+\()[^[{<>]*[\dx)]):(?=[\d(])/gu,
    tell: '12/4',
  },
  'a curve gets its ends in braces': {
    example: ['y=2x+3,\\space0<x<24', 'wrong-arity-supplement y=2x+3{0<x<24}'],
    places: ['graph'],
    instead: /^/,
    written: COMPARISON,
    tell: (match, spot) => tryPart(match, match[1], spot),
  },
  'an interval is a condition, too': {
    example: ['f(x)=2x+1\\space on\\space[0;3]', 'wrong-arity-supplement f(x)=2x+1{0<=x<=3}'],
    places: ['graph'],
    instead: /^/,
    written: INTERVAL,
    tell: (match, spot) => tryPart(match, `${match[1]}<=x<=${match[2]}`, spot),
  },
  'the pieces of a function have their conditions first': {
    example: ['y=\\{2\\space if\\space x>3\\}', 'wrong-arity-supplement {x<0:2,x>=0:x}'],
    places: ['graph'],
    // Also f(x)=if(x<0,-x,x) and y=x(x<0)+2(x>0). But in { x>3 } the condition is in its place.
    written: /^(?:y|\w\(\w\))=[^<>:]*(?<!\{)[ ,;(][-a-z\d.]*[<>]/g,
    tell: '{x<0:2,x>=0:x}',
  },
  'each row takes one equation': {
    example: ['2x+y=5,\\space x-y=1', 'unexpected-symbol ,'],
    places: ROWS,
    instead: /malformed-point/,
    written: /[=<>].*,(?: ?\p{L}|.*[=<>])/gu,
    tell: () => errors.unexpectedSymbol(','),
  },

  'a percent sign has its "of" already': {
    example: ['15\\%\\operatorname{of}von\\space80', 'wrong-arity-supplement 15% of 80'],
    places: WITH_NAMES,
    // 20% off 50 is 40.
    written: /^([\d.]+) ?%#(?:\p{L}{2,} )+([\d.]+)$/gu,
    tell: '$1% of $2',
  },
  'only round brackets hold a part of a formula together': {
    example: ['2\\left[3+4\\right]', 'wrong-arity-supplement 2(3+4)'],
    places: WITH_NAMES,
    instead: /index-type-error|piecewise-missing/,
    // L[2] is an element.
    written: /^(?!.*\.\.)[^,]*(?<!\p{L}_?\d*)[[{][^,]*$/gu,
    tell: ([text], { latex }) =>
      canBeTyped(text, latex) &&
      errors.tryTyping(text.replace(/[[{]/g, '(').replace(/[\]}]/g, ')')),
  },
  'the sum of a list is its total': {
    example: ['\\sum_{n=\\space s}^{}', 'wrong-arity-supplement total(s)'],
    places: ['graph'],
    instead: /sum-missing/,
    // The editor makes a sigma of sum(s).
    written: /^#_n=\(?([\w.]+(?:, ?[\w.]+)*)\)?\^$/g,
    tell: 'total($1)',
  },
  'commas part the values of a list': {
    example: ['L=0,1,2', 'wrong-arity-supplement [0,1,2]'],
    places: WITH_NAMES,
    instead: /malformed-point/,
    written: /^(?:[^\d=xy]+[= ])?(-?[\d.]+(?:, ?-?[\d.]+){2,})$/g,
    // 1,500,000 is a number.
    tell: ([, values]) =>
      errors.tryTyping(values.endsWith(',000') ? values.replaceAll(',', '') : `[${values}]`),
  },
  'a list has square brackets': {
    example: ['y=x+\\left\\{1,2,3\\right\\}', 'wrong-arity-supplement [1,2,3]'],
    places: WITH_NAMES,
    instead: /piecewise-missing/,
    written: /\{([^{}<>=]+,[^{}<>=]+)\}/g,
    tell: '[$1]',
  },
  'a power of ten': {
    example: ['1.5e_{3}\\cdot2', 'wrong-arity-supplement 1.5*10^3'],
    places: WITH_NAMES,
    // In 3e_1+4e_2+2e_3 there are vectors.
    written: /(\d*\.\d+|\d+(?=e_(?:(?<!e_[12].*)3|[4-9]|\d\d)))(e_(\d+))/gi,
    tell: ([, number, name, power], { frame }) =>
      !frame.has(name) && errors.tryTyping(`${number}*10^${power}`),
  },
  'an exponent has a "^"': {
    example: ['y=x_{2}-4x+3', 'wrong-arity-supplement y=x^2-4x+3'],
    places: ['graph'],
    instead: /variable|equation/,
    // Only in sums of powers: x_2-x_0, b=y_2-mx_2 and (x_2,y_2) have coordinates.
    written: /^(?:y[=<>]+|\w\(x\)=)?(?=.*_)(?:[xy]_[23](?!\d)|[-+\d.a-z])+(?:=\d+)?$/g,
    tell: ([text], { latex, frame }) =>
      !text.match(/[xy]_\d/g)!.some((name) => frame.has(name)) &&
      errors.tryTyping(canBeTyped(text, latex) ? text.replaceAll('_', '^') : 'x^2'),
  },
  'choices have a function': {
    example: ['5C_{2}', 'wrong-arity-supplement nCr(5,2)'],
    places: WITH_NAMES,
    written: /^(\d+)([CP])_(\d+)$/g,
    tell: ([name, all, kind, chosen], { frame }) =>
      !frame.has(name.slice(all.length)) && errors.tryTyping(`n${kind}r(${all},${chosen})`),
  },
  'a comma parts values, where a decimal one has left that to the semicolon': {
    example: ['\\max\\left(1,5;2\\right)', 'wrong-arity-supplement max(1.5,2)'],
    places: ROWS,
    instead: /unrecognized-symbol/,
    written: /(?:\p{L}{2,}\(|\[)(?:-?\d+(?:,\d+)?(?:; ?|(?=[)\]]))){2,}[)\]]/gu,
    // [1,2;3,4] may be a matrix.
    tell: ([values]) =>
      !/^\[(-?\d+,\d+[;\]] ?)+$/.test(values) &&
      errors.tryTyping(values.replaceAll(',', '.').replace(/; ?/g, ',')),
  },
  'a decimal comma where there are no points': {
    example: ['2\\cdot\\left(1,5+2\\right)', 'wrong-arity-supplement 1.5'],
    places: ['definitions', 'numbers'],
    instead: /^$|malformed-point|type-error|too-many$/,
    written: /(?<![\d.])\d[\d.]*(?:,\d+)+/g,
    tell: ([number]) => tryNumber(number),
  },
  'a decimal comma': {
    example: ['y=0,5x', 'wrong-arity-supplement 0.5'],
    places: ['graph'],
    instead: /malformed-point/,
    written: /(?<![\d._]|\([^()]*)\d[\d.]*(?:,\d+)+/g,
    // Where only numbers stand, it may part coordinates.
    tell: ({ input, 0: number }) => !/^-?[1-9][\d.]*(,-?[\d.]+)+$/.test(input) && tryNumber(number),
  },
  'a decimal comma that makes a point of a sum': {
    example: ['y=2\\left(x-1,5\\right)^{2}', 'wrong-arity-supplement 1.5'],
    places: ['graph'],
    instead: /^$|too-many$|type-error|not-defined|no-symbols|dimensions|unexpected-symbol/,
    // But (3,4-k) is a point, and seq(n^2,1,5) a call.
    written:
      /(\p{L}*)[(|](?=[^(),]*[a-z]|[^()]*[txy])[^()[\]{}|,]*?(\d+,\d+)(?![\d,])[^()[\]{}|]*[)|]/gu,
    tell({ input, 1: name, 2: number }, { failure, frame }) {
      // Functions of points show nothing, either: f(x)=(x-1,5).
      const isMeant = failure ? !isCalled(name, frame) : /^y=|\)[\^(]/.test(input);
      return (isMeant || failure.endsWith('too-many')) && tryNumber(number);
    },
  },
  'a decimal comma that makes two arguments of one': {
    example: ['\\sin\\left(0,3\\right)', 'wrong-arity-supplement 0.3'],
    places: ['graph'],
    instead: /too-many$|function-type-error-1/,
    // log(2,8) wants a base, and f(1,2) may mean two numbers.
    written: /(?:(?<=[a-z]{2}\(|#\()(?<!log\()\d+|(?<=\()0),\d+(?=\))/g,
    tell: ([number]) => tryNumber(number),
  },

  'a cell takes a number without its unit': {
    example: ['2.1\\space cm', 'wrong-arity-supplement 2.1'],
    places: ['cell'],
    written: /^[\p{Sc}~# ]*(-?\d[\d.,]*)(?![a-z]$)[\p{L}\p{Sc}%°/# ]*$/gu,
    tell: ([, number]) => tryNumber(number),
  },
  'a number has no unit': {
    example: ['m=2\\space kg', 'wrong-arity-supplement 2'],
    places: WITH_NAMES,
    // 5mg is a weight.
    written: /(\d[\d.]*) ?(?:[cdkm]m|kg|ml|m\/s|k[mW]\/?h)(?![\p{L}(])/gu,
    tell: ([, number]) => tryNumber(number),
  },
  'a heading knows the first column, not x': {
    example: ['x^2', 'wrong-arity-supplement t^2'],
    places: ['heading'],
    instead: /variables-one/,
    written: /^.*$/g,
    tell([text], { tables }) {
      const named = nameColumns(text, tables()[0]);
      return named !== text && errors.tryTyping(named);
    },
  },
  'a heading is a name, without its unit': {
    example: ['\\frac{Time}{s}', 'name-is-word T_ime'],
    places: ['heading'],
    written: /^(\p{L}+)_?(?: \p{L}+ )?([\p{L}\p{Sc}\d/()[\]°%#. ]*)$/gu,
    tell([, name, unit], { frame }) {
      const word = name.length > 1 ? name : name + unit.replace(/[^\p{L}]/gu, '');
      const isFree =
        isFunctionName(word) || isWord(word, true)
          ? !isKnown(word, frame)
          : ![...name].some((letter) => frame.has(letter));
      return word.length > 1 && isFree && tryName(word);
    },
  },
  'a column has its name already, and a fit has a "~"': {
    example: ['s=vt+b', 'wrong-arity-supplement s~mt+b'],
    places: ['graph'],
    instead: /multiply-defined|parameter-already-defined/,
    written: /^(\w+)(?:\(.*\))?=(.*)$/g,
    tell([, name, formula], { latex, frame, tables }) {
      const columns = tables().find((it) => it.includes(name));
      const names = [name, ...(formula.match(/[a-z](?:_\w+)?/gi) ?? [])];
      // Otherwise several rows define it, or what it uses.
      if (!columns || names.some((it) => frame.get(it) instanceof ErrorNode)) return undefined;
      const curve = formula.replaceAll(columns[0], 'x');
      const isCurve = curve.includes('x');
      if ([...curve].some((it) => /[a-wyz]/i.test(it) && !frame.has(it))) {
        return isCurve && tryFit(columns, frame);
      }
      return canBeTyped(formula, latex) && errors.tryTyping(isCurve ? `y=${curve}` : formula);
    },
  },
  'x and y are the axes, and columns have other names': {
    example: ['y\\sim ax^{2}+c', 'wrong-arity-supplement s~at^2+c'],
    places: ['graph'],
    instead: /invalid-regression-parameter|requires-list|double-reducer|equation-required/,
    written: /^(?:\w+~|.*\p{L}{4}\([xy]\b).*/gu,
    tell([text], { latex, frame, tables }) {
      const columns = tables().find((it) => it.length > 1);
      if (!columns) return undefined;
      const named = nameColumns(text, columns);
      // Who writes y~x wants a line.
      const isModel = !/~\w+$/.test(text);
      if (isModel && named !== text && canBeTyped(text, latex)) return errors.tryTyping(named);
      return text.includes('~') && tryFit(columns, frame, text);
    },
  },
  'the inverse of a function has x and y swapped': {
    example: ['f(x)=x^3\ny=f^{-1}(x)', 'wrong-arity-supplement x=f(y)'],
    places: ['graph'],
    instead: /identifier-as-function/,
    written: /([fgh])\^-1/g,
    tell: 'x=$1(y)',
  },
  'the length of a vector is a distance': {
    example: ['u=(3,1)\nd=|u|', 'wrong-arity-supplement distance((0,0),u)'],
    places: ['graph'],
    instead: /function-type-error-1|multiply-type-error/,
    // |AB| is one, too.
    written: /\|([A-Z](?=[A-Z]\|))?([^| ]+)\|/g,
    tell: ([, from = '(0,0)', to]) => errors.tryTyping(`distance(${from},${to})`),
  },
  'a product of vectors is written out': {
    example: ['u=(3,1)\nu\\cdot u', 'wrong-arity-supplement u.x*u.x+u.y*u.y'],
    places: ['graph'],
    instead: /multiply-type-error/,
    written: /^(?:\w+=)?([a-z]\w*)\*([a-z]\w*)$/g,
    tell: '$1.x*$2.x+$1.y*$2.y',
  },
  'functions that are equal get no other definition': {
    example: ['f(x)=x^2\nf(x)=4', 'wrong-arity-supplement 4=f(x)'],
    places: ['graph'],
    instead: /multiply-defined/,
    // Also h(t)=0: only x and y have axes.
    written: /^(\w\([a-z]\)|[yY]_\d)=(?:([\d.]+)|(\w\([a-z]\)|[yY]_\d))$/g,
    tell: ([, left, value, right]) =>
      errors.tryTyping(
        (value ? `${value}=${left}` : `0=${left}-${right}`).replace(/\([a-z]\)/g, '(x)'),
      ),
  },

  'a word beside or between formulas is not understood': {
    example: ['x=2\\space or\\space3', 'unrecognized-symbol or'],
    places: ROWS,
    written: / \(?(and|or|of|und|et|ou|en|d[ei]|[ye](?= .*[<>])|\p{L}{4,})(?=[ ()]|$)/gu,
    tell: ([, word]) => (word.length < 4 || isWord(word)) && errors.unrecognizedSymbol(word),
  },
  'a word where something gets its name': {
    example: ['age=12', 'name-is-word a_ge'],
    places: WITH_NAMES,
    // A product can be a force: mat=F.
    written: /^(\p{L}{2,})_?(\w*)(\([\w, ]*\))?(?=[=~](?![A-Z]$))/gu,
    tell([, word, index, parameters], { failure, frame }) {
      // max=5 and distance(t)=60t, but not sin(A)=0.5
      const isMeant = isFunctionName(word)
        ? !parameters || failure.endsWith('many-arg')
        : isWord(word, true) || (parameters !== undefined && !isCalled(word, frame));
      return isMeant && !isKnown(word, frame) && tryName(word + index);
    },
  },
  'some pairs of letters are no products': {
    example: ['dt=0.1', 'name-is-word d_t'],
    places: WITH_NAMES,
    instead: /implicit-variables|equations|comparator/,
    written: /^(dt|[dpv][xy])=/g,
    tell: ([, name]) => tryName(name),
  },
  'some functions have other names': {
    example: ['average\\left(s\\right)', 'wrong-arity-supplement mean(s)'],
    places: WITH_NAMES,
    // Others say more already.
    instead: /function(?!-unsupported)|variables|equation/,
    // Neither (A1:A5) nor (2,5;3) can be typed here.
    written: /(?<![\p{L}.])(\p{L}+)(\([^()#/:;]+\))/gu,
    tell([, name, values]) {
      const here = FUNCTIONS.get(name.toLowerCase());
      return here !== undefined && errors.tryTyping(/\W/.test(here) ? here : here + values);
    },
  },
  'a function that does not exist': {
    example: ['y=1+root(x)', 'function-not-defined root'],
    places: WITH_NAMES,
    written: /(?<![\p{L}_])(\p{L}{2,})\(([^()]*,)?(\w*)/gu,
    // Who writes std(t) below a column t means no product.
    tell: ([, word, several, argument], { frame, tables }) =>
      (several !== undefined || isWord(word, true) || tables().flat().includes(argument)) &&
      !isCalled(word, frame) &&
      errors.unknownWord(word),
  },
  'a word in a formula': {
    example: ['y=slopex+2', 'name-is-word s_lope'],
    places: WITH_NAMES,
    written: /(?<![\p{L}_])(\p{L}+?(?:max)?)x?(?![\p{L}(])/gu,
    tell: ([, word], { frame }) => isWord(word) && !isKnown(word, frame) && tryName(word),
  },
};

const LIST = Object.values(ADVICE);

/** Nobody begins with longer formulas, and all patterns are quick on shorter ones. */
const LONGEST = 200;

/** What explains the failure, if anything here does. */
export function advise(spot: Spot): ErrorNode | undefined {
  if (spot.latex.length > LONGEST) return undefined;
  const text = typedText(spot.latex);
  for (const { places, instead = /./, written, tell } of LIST) {
    if (!places.includes(spot.place) || !instead.test(spot.failure)) continue;
    for (const match of text.matchAll(written)) {
      const answer =
        typeof tell === 'string'
          ? errors.tryTyping(tell.replace(/\$(\d)/g, (_, group) => match[group]))
          : tell(match, spot);
      if (answer) return answer;
    }
  }
  return undefined;
}
