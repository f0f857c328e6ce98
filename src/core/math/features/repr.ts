/** Feature: trees as indented text for developers, in the form of the calls that make them. */
import * as nodes from '#parsenodes';

declare module '#core/math/parsenode/base' {
  interface Base {
    /** The prefix stands before every type, the level is the depth of the first line. */
    repr(prefix?: string, level?: number): string;
  }
}

/** Prints what stands in the parentheses of one node. */
class Printer {
  /**
   * The level belongs to the node being printed, so each node gets a printer of its own.
   */
  constructor(
    readonly prefix: string,
    readonly level: number,
  ) {}

  /**
   * For a node that continues the current line. Its level stays the same, so its closing bracket
   * lines up with the line it began on.
   */
  node(node: nodes.Base): string {
    return node.repr(this.prefix, this.level);
  }

  /**
   * For names that a statement holds as bare strings but that print as nodes: 'f' becomes
   * `Identifier('f')`, with the prefix in front.
   */
  symbol(symbol: string): string {
    return this.node(new nodes.Identifier(symbol));
  }

  /** A node on a line of its own. */
  deeper(node: nodes.Base | undefined): string {
    // Only the level is raised here. The line break and the indentation before the node must come
    // from the caller, as in `list`.
    return node ? node.repr(this.prefix, this.level + 1) : 'undefined';
  }

  /**
   * At level 0 two items print as `[`, each item on a line indented by two spaces, and `]` without
   * indentation. An empty list still gets its line breaks, with only spaces between the brackets.
   */
  list(items: readonly nodes.Base[]): string {
    return `[${this.lines(items.map((item) => this.deeper(item)).join(`,${this.newLine(1)}`))}]`;
  }

  symbols(symbols: readonly string[]): string {
    return this.list(symbols.map((symbol) => new nodes.Identifier(symbol)));
  }

  /** Puts the text on lines of its own; its further lines must be indented already. */
  lines(text: string): string {
    return this.newLine(1) + text + this.newLine(0);
  }

  /**
   * The indent is relative to the node: at level 1, `newLine(1)` gives four spaces and
   * `newLine(0)` two.
   */
  newLine(indent: number): string {
    return `\n${'  '.repeat(this.level + indent)}`;
  }

  /** Plain data, with the nodes in it as text. */
  json(value: unknown): string {
    // The replacer also visits what it returns, so the nodes inside a converted map become text in
    // turn. That text ends up as a quoted JSON string, with its line breaks escaped.
    return JSON.stringify(value, (_key, part) => {
      if (part instanceof Map) return Object.fromEntries(part);
      return part instanceof nodes.Expression ? this.node(part) : part;
    });
  }
}

/**
 * Sets `repr` on the prototype, so a class without a definition of its own inherits that of the
 * nearest class above it. The name comes from `this.type`, which is why an inherited printer still
 * prints the right one.
 */
function define<Node extends nodes.Base>(
  { prototype }: { prototype: Node },
  content: (node: Node, print: Printer) => string,
): void {
  // This has to be a `function`, as an arrow would not receive the node as `this`. The defaults
  // serve the outermost call, while nested calls pass both arguments on.
  prototype.repr = function (this: Node, prefix = '', level = 0) {
    return `${prefix}${this.type}(${content(this, new Printer(prefix, level))})`;
  };
}

export function install(): void {
  // The fallback for expressions that are fully described by their arguments, such as `Add` and
  // `List`. The definitions below are for classes that hold more than that, or something else.
  define(nodes.Expression, ({ args }, print) => print.list(args));
  define(nodes.Identifier, ({ _symbol }) => `'${_symbol}'`);
  define(nodes.FreeVariable, ({ _symbol }) => `'${_symbol}'`);
  define(nodes.Constant, (node) => String(node.asValue()));
  define(nodes.Seed, ({ _stringValue }) => _stringValue);
  define(nodes.ExtendSeed, ({ tag, args }, print) => `'${tag}', ${print.list(args)}`);
  define(nodes.FunctionCall, ({ _symbol, args }, print) => `'${_symbol}', ${print.list(args)}`);
  define(nodes.Derivative, ({ _symbol, args }, print) => `'${_symbol}', ${print.list(args)}`);
  define(nodes.Broadcast, ({ _replacedSymbols, args }, print) => {
    const symbols = _replacedSymbols.map((symbol) => `'${symbol}'`).join(', ');
    return `[${symbols}], ${print.list(args)}`;
  });

  define(nodes.Assignment, ({ _symbol, _expression }, print) => {
    return `${print.symbol(_symbol)}, ${print.node(_expression)}`;
  });
  define(nodes.FunctionDefinition, ({ _symbol, _argSymbols, _expression }, print) => {
    return `${print.symbol(_symbol)}, ${print.symbols(_argSymbols)}, ${print.node(_expression)}`;
  });
  // Both classes keep their sides in the same two fields, so one printer does for both.
  for (const statement of [nodes.Equation, nodes.Regression]) {
    define<nodes.Equation | nodes.Regression>(statement, ({ _lhs, _rhs }, print) => {
      return `${print.node(_lhs)}, ${print.node(_rhs)}`;
    });
  }
  // The arguments mix nodes with comparison signs, which `list` can't take. The signs are quoted
  // and get no prefix, while the nodes go one level deeper because each stands on its own line.
  define(nodes.DoubleInequality, ({ args }, print) => {
    const parts = args.map((part) => (typeof part === 'string' ? `'${part}'` : print.deeper(part)));
    return `[${print.lines(parts.join(`,${print.newLine(1)}`))}]`;
  });
  // A message is either a string or an object with a key. Of the object only the key is printed.
  define(nodes.Error, (node) => {
    const message = node.getError();
    return `'${typeof message === 'string' ? message : message.key}'`;
  });

  define(nodes.SolvedEquation, ({ _symbol, _expression }, print) => {
    return `'${_symbol}', ${print.node(_expression)}`;
  });
  define(nodes.OptimizedRegression, ({ parameters, residuals, statistics, model, info }, print) => {
    const data = [parameters, residuals, statistics].map((part) => print.json(part));
    return [...data, print.deeper(model), print.json(info)].join(', ');
  });

  define(nodes.Table, ({ columns }, print) => print.list(columns));
  define(nodes.TableColumn, ({ header, length, values }, print) => {
    return `${print.node(header)}, ${length}, ${print.list(values)}`;
  });
  define(nodes.Image, ({ parts, moveStrategy }, print) => {
    const { center, radianAngle, width, height, opacity } = parts;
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
  define(nodes.Simulation, () => '{\n');
  define(nodes.Slider, ({ sliderAssignment, limits }, print) => {
    const fields = [
      `sliderAssignment: ${print.deeper(sliderAssignment)}`,
      `sliderMin: ${print.deeper(limits.sliderMin)}`,
      `sliderMax: ${print.deeper(limits.sliderMax)}`,
      `sliderStep: ${print.deeper(limits.sliderStep)}},`,
    ];
    return `{${print.lines(fields.join(`,${print.newLine(1)}`))}`;
  });
}
