/*
 * Builds parse nodes, by constructor or from LaTeX, and checks the bookkeeping around them: which
 * symbols they read, bind and define, what they publish to a `SymbolFrame`, when a definition gets
 * a slider, and how large or deep a tree may be. Frames are made anew in each test that needs one,
 * because `exportTo` changes the frame it is given.
 */
import { expect, test } from 'vitest';
import {
  type Assignment,
  BuiltInFunction,
  Constant,
  type DoubleInequality,
  Equation,
  type Expression,
  FreeVariable,
  type FunctionDefinition,
  Identifier,
  List,
  Multiply,
  Negative,
  Slider,
  Table,
  TableColumn,
} from '#parsenodes';
import { parse } from '#parser';
import { BuiltIn } from '../builtin';
import { addTypeError, deeplyNested, parseError } from '../errormsg';
import { PolicyGraphing } from '../policyGraphing';
import { SymbolFrame } from '../symbolframe';

const constants = (count: number) => Array.from({ length: count }, () => new Constant(1));
/**
 * The cast is unchecked: the text has to be an expression, not a statement such as a=1.
 */
const formula = (latex: string) => parse(latex) as Expression;

test('x becomes the first parameter, and the derivative is taken by it', () => {
  const product = new Multiply([new FreeVariable('a'), new FreeVariable('x')]);
  expect(product.getCompiledFunction(['a', 'x']).args).toEqual(['a', 'x']);
  expect(product.getDependencies()).toEqual(['a', 'x']);
  // Compiling without parameters also moves x to the front of the node's own dependencies. The
  // next line relies on that: the derivative is taken by the first dependency, so a·x gives a,
  // with a as its only argument. Without this call it would be taken by a.
  expect(product.getCompiledFunction().args).toEqual(['x', 'a']);
  expect(product.getCompiledDerivative().args).toEqual(['a']);
});

test('the library has the routine that each built-in function names', () => {
  const libraries: Record<string, object> = { BuiltIn, Math };
  const missing = Object.values(BuiltInFunction)
    .map((kind) => kind.prototype.head)
    .filter((head) => {
      const [library, routine] = head.split('.');
      // An empty head belongs to functions that have no routine, such as `join` or `histogram`.
      return head !== '' && !(libraries[library] as Record<string, unknown>)[routine];
    });
  expect(missing).toEqual([]);
});

test('a tree may have 10,000 nodes below its root', () => {
  // The size counts the root as well: 10,000 constants and the list itself.
  expect(new List(constants(10000)).treeSize).toBe(10001);
  expect(() => new List(constants(10001))).toThrow(
    expect.objectContaining({ _msg: deeplyNested().getError() }),
  );
});

test('a tree too deep for the call stack is refused', () => {
  let tree: Expression = new FreeVariable('x');
  // 9000 negations stay under the limit of 10,000 nodes, so building the tree succeeds and the
  // refusal comes from compiling it.
  for (let depth = 0; depth < 9000; depth++) tree = new Negative([tree]);
  expect(() => tree.getCompiledFunction()).toThrow(
    expect.objectContaining({ _msg: parseError().getError() }),
  );
});

test('a definition is published unless its symbol is taken or its error forbids it', () => {
  // The name a is known from the outer frame only. That is enough to keep a=2 out, while
  // `ownSymbols` lists just what the derived frame received.
  const frame = new SymbolFrame().set('a', new Constant(1)).derive();
  const publish = (latex: string, tree = formula('1')) => {
    const node = parse(latex);
    node.exportTo(PolicyGraphing, tree as Expression, frame);
    return node;
  };
  publish('a=2');
  publish('x=2');
  publish('c=c+1');
  const f = publish('f(x)=x');
  const blocked = parseError();
  publish('b=2', blocked as unknown as Expression);
  const harmless = publish('d=2', addTypeError([]) as unknown as Expression);
  // For c=c+1 nothing is exported, since the right side reads c. An error that blocks export is
  // stored under b in place of the definition; one that allows it leaves the definition itself
  // under d.
  expect(frame.ownSymbols()).toEqual(['f', 'b', 'd']);
  expect([frame.get('f'), frame.get('b'), frame.get('d')]).toEqual([f, blocked, harmless]);
});

test('frames find no names that nobody defined', () => {
  const frame = new SymbolFrame().derive();
  for (const name of ['constructor', '__proto__', 'toString']) expect(frame.has(name)).toBe(false);
  // On an ordinary object, assigning `__proto__` would replace the prototype, and `constructor`
  // would then be found through the Constant.
  expect(frame.set('__proto__', new Constant(1)).get('constructor')).toBeUndefined();
});

// A slider needs a finite `Constant` that is no mixed number, and a name that the policy accepts.
// The value 1 would do for θ, so there it is the name that is refused.
test.for([
  ['a=1.5', true],
  ['a=-2', true],
  ['a=1\\frac{1}{2}', false],
  ['a=10^{2}', false],
  ['a=b', false],
  ['\\theta=1', false],
] as const)('%s has a slider: %s', ([latex, expected]) => {
  expect((parse(latex) as Assignment).shouldPromoteToSlider(PolicyGraphing)).toBe(expected);
});

test('only the hard limits of a slider are read from other statements', () => {
  const limits = { sliderMin: formula('b'), sliderSoftMax: formula('c'), sliderStep: formula('d') };
  // The step counts along with the minimum and maximum. The c of the soft maximum is left out, so
  // a change of c does not concern the slider's dependencies.
  expect(new Slider(parse('a=1') as Assignment, limits).getDependencies()).toEqual(['b', 'd']);
});

test('the parameters of a function come before what its body reads', () => {
  const f = parse('f(u,v)=vx+c') as FunctionDefinition;
  // v is listed once, although it is a parameter and the body reads it too.
  expect(f.getDependencies()).toEqual(['u', 'v', 'x', 'c']);
  expect(f.getDummyDependencies()).toEqual(['u', 'v']);
  const equation = f.asEquation();
  expect(equation).toBeInstanceOf(Equation);
  expect(equation.getDependencies()).toEqual(['u', 'v', 'f', 'x', 'c']);
});

test('the columns of a table define lists, except those whose name is taken', () => {
  const column = (name: string, ...values: TableColumn['values']) =>
    new TableColumn(new Identifier(name), values.length, values);
  const table = new Table([
    column('x_1', new Constant(1), new Constant(2)),
    column('y_1', new Constant(3), parseError()),
  ]);
  const frame = new SymbolFrame().set('x_1', new Constant(0));
  // `Base.exportTo` stops at the first symbol that is taken. A table has to go on to its next
  // column: x_1 keeps its old value, yet y_1 is still defined.
  table.exportTo(PolicyGraphing, table, frame);
  expect(frame.get('x_1')).toBeInstanceOf(Constant);
  // The cell with an error becomes NaN, so the later values of a column would keep their places.
  expect((frame.get('y_1') as List).asValue()).toEqual([3, Number.NaN]);
});

test.for([
  ['1<y\\le3', ['<', '<='], "Comparator['<']"],
  ['1\\le y\\le3', ['<=', '<='], "Comparator['<=']"],
  ['3>y\\ge1', ['>', '>='], "Comparator['>']"],
] as const)('%s is a band', ([latex, operators, indicator]) => {
  const band = parse(latex) as DoubleInequality;
  expect(band._operators).toEqual(operators);
  // In each of these cases the indicator compares with the first of the two operators.
  expect(band._indicator.type).toBe(indicator);
  expect(band.getDependencies()).toEqual(['y']);
});

test('lists are walked side by side up to the end of the shortest', () => {
  const values = (latex: string) =>
    List.mapArgs(PolicyGraphing, formula(latex).args, (elements, index) => [
      index,
      ...elements.map((element) => element.asValue()),
    ]);
  // The 7 is no list and is repeated for each step. The shortest list, [4,5], ends the walk after
  // two steps, so the 3 is never reached.
  expect(values('[[1,2,3],7,[4,5]]')).toEqual([
    [0, 1, 7, 4],
    [1, 2, 7, 5],
  ]);
  expect(values('[[],7]')).toEqual([]);
  // With no list among the arguments the callback runs once, and its index is undefined rather
  // than 0.
  expect(values('[6,7]')).toEqual([[undefined, 6, 7]]);
});
