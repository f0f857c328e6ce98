/**
 * The way from LaTeX text to parse nodes: the reader makes a LaTeX tree, the expression parser a
 * surface tree, and lowering the nodes. Whatever is wrong with the text comes back as an `Error`
 * node.
 *
 * Take `parse` from `#parser`: there the nodes have all their operations.
 */
import * as parsenodes from '#parsenodes';
import { featureUnavailable, parseError } from './errormsg';
import type { Base } from './parsenode/base';
import { parse as parseExpression } from './parser/expression-parser';
import type { Span } from './parser/input-span';
import { parse as parseLatex } from './parser/latex-parser';
import { type LoweringContext, lower } from './parser/lower';

export interface ParseOptions {
  /** Names of node classes that the calculator does without. */
  disabledFeatures?: readonly string[];
  /** What the seeds of random calls begin with. */
  seedPrefix?: string;
  /** The position of the statement, which `ans` counts back from. */
  index?: number;
  /** Whether a comma list may end with a comma. */
  trailingComma?: boolean;
  /** Whether fractions are refused. */
  disallowFrac?: boolean;
}

type NodeTable = LoweringContext['nodes'];

/** A plain record of the classes: each is looked up for every node that is made. */
const allNodes: NodeTable = { ...parsenodes };

/** Stands in for a class that is switched off. */
class Unavailable {
  constructor() {
    throw featureUnavailable();
  }

  static chain(): never {
    throw featureUnavailable();
  }

  static empty(): never {
    throw featureUnavailable();
  }
}

export function parse(latex: string, options: ParseOptions = {}): Base {
  if (typeof latex !== 'string') {
    throw new Error(
      `Type Error: parse can only be called with strings, got ${JSON.stringify(latex)} of type ${typeof latex}`,
    );
  }
  const { disabledFeatures, seedPrefix = '', index, trailingComma = false, disallowFrac } = options;
  let seeds = 0;
  const context: LoweringContext = {
    nodes: disabledFeatures ? without(disabledFeatures) : allNodes,
    currentIndex: index,
    setInput,
    nextSeed: () => `${seedPrefix}::vc${seeds++}`,
    seedExtensions: [],
  };
  try {
    const tree = parseExpression(parseLatex(latex), {
      trailingComma,
      disallowFrac: disallowFrac === true,
    });
    return lower(context, tree);
  } catch (thrown) {
    if (thrown instanceof parsenodes.Error) return thrown;
    return typeof thrown === 'string' ? new parsenodes.Error(thrown) : parseError();
  }
}

function setInput<Node extends Base>(node: Node, span: Span): Node {
  node.setInputSpan(span);
  return node;
}

function without(names: readonly string[]): NodeTable {
  const nodes: Record<string, unknown> = { ...allNodes };
  for (const name of names) {
    if (!Object.hasOwn(allNodes, name)) {
      throw new Error(
        `Programming Error: ${name} cannot be disabled because it is not a parsenode.`,
      );
    }
    nodes[name] = Unavailable;
  }
  return nodes as NodeTable;
}
