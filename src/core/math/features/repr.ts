/** Feature: trees as indented text for developers, in the form of the calls that make them. */
import {
  Assignment,
  type Base,
  Broadcast,
  Constant,
  Derivative,
  DoubleInequality,
  Equation,
  Error as ErrorNode,
  Expression,
  ExtendSeed,
  FreeVariable,
  FunctionCall,
  FunctionDefinition,
  Identifier,
  Image,
  OptimizedRegression,
  Regression,
  Seed,
  Simulation,
  Slider,
  SolvedEquation,
  Table,
  TableColumn,
} from '#parsenodes';

declare module '#core/math/parsenode/base' {
  interface Base {
    /** The prefix stands before every type, the level is the depth of the first line. */
    repr(prefix?: string, level?: number): string;
  }
}

/** Prints what stands in the parentheses of one node. */
class Printer {
  constructor(
    readonly prefix: string,
    readonly level: number,
  ) {}

  node(node: Base): string {
    return node.repr(this.prefix, this.level);
  }

  symbol(symbol: string): string {
    return this.node(new Identifier(symbol));
  }

  /** A node on a line of its own. */
  deeper(node: Base | undefined): string {
    return node ? node.repr(this.prefix, this.level + 1) : 'undefined';
  }

  list(nodes: readonly Base[]): string {
    return `[${this.lines(nodes.map((node) => this.deeper(node)).join(`,${this.newLine(1)}`))}]`;
  }

  symbols(symbols: readonly string[]): string {
    return this.list(symbols.map((symbol) => new Identifier(symbol)));
  }

  /** Puts the text on lines of its own; its further lines must be indented already. */
  lines(text: string): string {
    return this.newLine(1) + text + this.newLine(0);
  }

  newLine(indent: number): string {
    return `\n${'  '.repeat(this.level + indent)}`;
  }

  /** Plain data, with the nodes in it as text. */
  json(value: unknown): string {
    return JSON.stringify(value, (_key, part) => {
      if (part instanceof Map) return Object.fromEntries(part);
      return part instanceof Expression ? this.node(part) : part;
    });
  }
}

function define<Node extends Base>(
  { prototype }: { prototype: Node },
  content: (node: Node, print: Printer) => string,
): void {
  prototype.repr = function (this: Node, prefix = '', level = 0) {
    return `${prefix}${this.type}(${content(this, new Printer(prefix, level))})`;
  };
}

export function install(): void {
  define(Expression, ({ args }, print) => print.list(args));
  define(Identifier, ({ _symbol }) => `'${_symbol}'`);
  define(FreeVariable, ({ _symbol }) => `'${_symbol}'`);
  define(Constant, (node) => String(node.asValue()));
  define(Seed, ({ _stringValue }) => _stringValue);
  define(ExtendSeed, ({ tag, args }, print) => `'${tag}', ${print.list(args)}`);
  define(FunctionCall, ({ _symbol, args }, print) => `'${_symbol}', ${print.list(args)}`);
  define(Derivative, ({ _symbol, args }, print) => `'${_symbol}', ${print.list(args)}`);
  define(Broadcast, ({ _replacedSymbols, args }, print) => {
    const symbols = _replacedSymbols.map((symbol) => `'${symbol}'`).join(', ');
    return `[${symbols}], ${print.list(args)}`;
  });

  define(Assignment, ({ _symbol, _expression }, print) => {
    return `${print.symbol(_symbol)}, ${print.node(_expression)}`;
  });
  define(FunctionDefinition, ({ _symbol, _argSymbols, _expression }, print) => {
    return `${print.symbol(_symbol)}, ${print.symbols(_argSymbols)}, ${print.node(_expression)}`;
  });
  for (const statement of [Equation, Regression]) {
    define<Equation | Regression>(statement, ({ _lhs, _rhs }, print) => {
      return `${print.node(_lhs)}, ${print.node(_rhs)}`;
    });
  }
  define(DoubleInequality, ({ args }, print) => {
    const parts = args.map((part) => (typeof part === 'string' ? `'${part}'` : print.deeper(part)));
    return `[${print.lines(parts.join(`,${print.newLine(1)}`))}]`;
  });
  define(ErrorNode, (node) => {
    const message = node.getError();
    return `'${typeof message === 'string' ? message : message.key}'`;
  });

  define(SolvedEquation, ({ _symbol, _expression }, print) => {
    return `'${_symbol}', ${print.node(_expression)}`;
  });
  define(OptimizedRegression, (node, print) => {
    const { parameters, residuals, statistics, model } = node;
    const { isModelValid, residualVariable, residualSuggestionId } = node;
    const { shouldSuggestLogMode, isLinear, parameterWarning } = node;
    return [
      print.json(parameters),
      print.json(residuals),
      print.json(statistics),
      print.deeper(model),
      print.json({
        isModelValid,
        residualVariable,
        residualSuggestionId,
        shouldSuggestLogMode,
        isLinear,
        parameterWarning,
      }),
    ].join(', ');
  });

  define(Table, ({ columns }, print) => print.list(columns));
  define(TableColumn, ({ header, length, values }, print) => {
    return `${print.node(header)}, ${length}, ${print.list(values)}`;
  });
  define(Image, (node, print) => {
    const { center, radianAngle, width, height, opacity, moveStrategy } = node;
    const fields = [
      `center: ${print.deeper(center)}`,
      `radianAngle: ${print.deeper(radianAngle)}`,
      `width: ${print.deeper(width)}`,
      `height: ${print.deeper(height)}}`,
      `opacity: ${print.deeper(opacity)}`,
      print.json(moveStrategy),
    ];
    return `{${print.lines(fields.join(`,${print.newLine(1)}`))}`;
  });
  define(Simulation, () => '{\n');
  define(Slider, (node, print) => {
    const fields = [
      `sliderAssignment: ${print.deeper(node.sliderAssignment)}`,
      `sliderMin: ${print.deeper(node.sliderMin)}`,
      `sliderMax: ${print.deeper(node.sliderMax)}`,
      `sliderStep: ${print.deeper(node.sliderStep)}},`,
    ];
    return `{${print.lines(fields.join(`,${print.newLine(1)}`))}`;
  });
}
