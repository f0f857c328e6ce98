/** Every key by its name. */
import { namedFunctions } from '#core/math/parsenode/builtinfunction';
import {
  audioNavigationKey,
  audioTraceCommandKey,
  commandKey,
  editingKey,
  eitherOrKey,
  functionKey,
  iconKey,
  type KeyBuilder,
  shiftKey,
  textKey,
  typedKey,
  wordKey,
} from './builders';

/**
 * Cuts the text at its first space again and again and gathers the words in Found: 'a b c' gives
 * 'a', then 'a' | 'b', then 'a' | 'b' | 'c'. Because the union is passed along instead of built
 * around the recursive call, TypeScript can follow long lists such as the alphabets. Two spaces in
 * a row would add an empty name.
 */
type Words<Text extends string, Found = never> = Text extends `${infer Word} ${infer Rest}`
  ? Words<Rest, Found | Word>
  : Found | Text;

/**
 * Taken from the table itself, so a new entry there is a valid name at once, and a misspelt
 * literal fails the type check wherever a KeyName is asked for.
 */
export type KeyName = keyof typeof table;

/**
 * Object.keys and Object.fromEntries know the names only as strings, so the cast brings them back
 * for KeyName. One builder stands under all the names; what differs between these keys has to
 * reach it when a key is built.
 */
const functionKeys = Object.fromEntries(
  Object.keys(namedFunctions).map((name) => [name, functionKey]),
) as Record<keyof typeof namedFunctions, KeyBuilder>;

/**
 * Later entries replace earlier ones of the same name, so the function keys come first and a
 * special entry further down wins over them. The type is left to inference: an annotation with
 * string keys would take the exact names from KeyName. The first argument of commandKey has to be
 * a name that execute knows, the second is only the label: 'x^2' runs 'a^2' and 'ythroot' runs
 * 'nthroot'. Right halves of pairs have a third text where the label is not the plain character,
 * such as ′ for '.
 */
export const table = {
  ...functionKeys,
  ...each('0 1 2 3 4 5 6 7 8 9', typedKey()),
  ...each('a b c d e f g h i j k l m n o p q r s t u v w x y z', typedKey()),
  ...each('A B C D E F G H I J K L M N O P Q R S T U V W X Y Z', typedKey()),
  ...each('( ) [ ] + - < > = . , : ! \' " ~ exp', typedKey()),
  ...each('{ }', textKey),
  '*': typedKey({ content: '×' }),
  '/': typedKey({ content: '÷' }),
  '<=': typedKey({ content: '\\le' }),
  '>=': typedKey({ content: '\\ge' }),
  '%': typedKey({ content: '\\%' }),
  sqrt: typedKey({ content: '\\sqrt{}' }),
  pi: typedKey({ content: '\\pi' }),
  alpha: typedKey({ content: '\\alpha' }),
  beta: typedKey({ content: '\\beta' }),
  theta: typedKey({ content: '\\theta' }),
  tau: typedKey({ content: '\\tau' }),
  sum: typedKey({ content: '\\sum' }),
  prod: typedKey({ content: '\\prod' }),
  int: typedKey({ content: '\\int' }),
  boldX: typedKey({ content: 'x', typedText: 'x' }),
  boldY: typedKey({ content: 'y', typedText: 'y' }),
  'a^b': typedKey({ typedText: '^' }),
  'x^y': typedKey({ typedText: '^' }),
  'A^n': typedKey({ typedText: '^' }),
  a_b: typedKey({ typedText: '_' }),
  'x/y': typedKey({ content: '\\frac{x}{y}', typedText: '/' }),
  'e^x': typedKey({ typedText: 'e^' }),
  '10^n': typedKey({ content: '\\times10^{n}', typedText: '*10^' }),
  'a^{-1}': typedKey({ typedText: '^-1' }),
  'n!': typedKey({ typedText: '!' }),
  '|a|': typedKey({ typedText: '|' }),
  '|x|': typedKey({ typedText: '|' }),

  ...each('gcf inversecdf', functionKey),

  'a^2': commandKey('a^2', 'a^2'),
  'x^2': commandKey('a^2', 'x^2'),
  'A^2': commandKey('A^2', 'A^2'),
  'a^3': commandKey('a^3', 'a^3'),
  'x^3': commandKey('a^3', 'x^3'),
  'A^-1': commandKey('A^-1', 'A^{-1}'),
  'A^T': commandKey('A^T', 'A^T'),
  'a/b': commandKey('a/b', '\\frac{a}{b}'),
  nthroot: commandKey('nthroot', '\\sqrt[n]{}'),
  ythroot: commandKey('nthroot', '\\sqrt[y]{}'),
  arcsin: commandKey('arcsin', 'sin^{-1}'),
  arccos: commandKey('arccos', 'cos^{-1}'),
  arctan: commandKey('arctan', 'tan^{-1}'),
  arccsc: commandKey('arccsc', 'csc^{-1}'),
  arcsec: commandKey('arcsec', 'sec^{-1}'),
  arccot: commandKey('arccot', 'cot^{-1}'),
  loga: commandKey('loga', 'log_a'),
  ddx: commandKey('ddx', '\\frac{d}{dx}'),

  '{}_left': eitherOrKey('left', ['{', '}']),
  '{}_right': eitherOrKey('right', ['{', '}']),
  '()_left': eitherOrKey('left', ['(', ')']),
  '()_right': eitherOrKey('right', ['(', ')']),
  '[]_left': eitherOrKey('left', ['[', ']']),
  '[]_right': eitherOrKey('right', ['[', ']']),
  ",'_left": eitherOrKey('left', [',', '′']),
  ",'_right": eitherOrKey('right', [',', '′'], "'"),
  '!%_left': eitherOrKey('left', ['!', '{}^{%}']),
  '!%_right': eitherOrKey('right', ['!', '{}^{%}'], '%'),
  '~:_left': eitherOrKey('left', ['~', '{}^{:}']),
  '~:_right': eitherOrKey('right', ['~', '{}^{:}'], ':'),

  ans: wordKey('ans', { type: 'keypad/type-text', text: 'ans' }),
  '123': wordKey('1 2 3', { type: 'keypad/123' }),
  ABC: wordKey('A B C', { type: 'keypad/abc' }),
  shift: shiftKey,
  enter: iconKey('lmr-icon-arrow-enter', { type: 'keypad/press-key', key: 'Enter' }),
  left: editingKey('lmr-icon-arrow-left', 'Left'),
  right: editingKey('lmr-icon-arrow-right', 'Right'),
  backspace: editingKey('lmr-icon-delete', 'Backspace'),

  Audio: iconKey('lmr-icon-volume', { type: 'keypad/audio-trace', command: 'on' }),
  'audio-trace-off': audioTraceCommandKey('off'),
  'describe-point': audioTraceCommandKey('describe-point'),
  'describe-curve': audioTraceCommandKey('describe-curve'),
  'volume-down': audioNavigationKey('lmr-icon-volume-down', true),
  'volume-up': audioNavigationKey('lmr-icon-volume-up', true),
  'speed-down': audioNavigationKey('lmr-icon-hide', true),
  'speed-up': audioNavigationKey('lmr-icon-show', true),
  'previous-point': audioNavigationKey('lmr-icon-thin-arrow-left'),
  'next-point': audioNavigationKey('lmr-icon-thin-arrow-right'),
  'previous-poi': audioNavigationKey('lmr-icon-hide'),
  'next-poi': audioNavigationKey('lmr-icon-show'),
  'previous-curve': audioNavigationKey('lmr-icon-caret-up'),
  'next-curve': audioNavigationKey('lmr-icon-caret-down', true),
};

/** The same kind of key for every name. */
function each<Names extends string>(names: Names, build: KeyBuilder) {
  // The split has to cut just as the type Words does, since the cast is not checked: 'gcf
  // inversecdf' gives { gcf: build, inversecdf: build }. Only single spaces may part the names; a
  // line break would stay inside one. As a function declaration this is hoisted, so the table
  // above can call it while the module loads.
  return Object.fromEntries(names.split(' ').map((name) => [name, build])) as Record<
    Words<Names>,
    KeyBuilder
  >;
}
