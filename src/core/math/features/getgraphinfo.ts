/** Feature: what the curve sampler needs to know of a statement besides its compiled function. */
import { getDisplayColor } from '#core/lib/color-helpers';
import type { GraphMode } from '#core/types/graphmode';
import { Base, type Expression, OrderedPair } from '#parsenodes';
import { type Domain, unknownDomain } from '../domaintypes';
import type { GraphingPolicy } from '../policy';
import { coefficientValues } from './polynomialcoefficients';

/** The constant term and the coefficient of the variable. */
export type LinearCoefficients = [number, number];

export interface GraphInfo {
  graphMode: GraphMode;
  /** The colour, or the first of several. */
  color: string;
  operator: string;
  isLinear: boolean;
  /** Of a line; for a parametric line those of x and of y. */
  linearCoefficients?: LinearCoefficients | [LinearCoefficients, LinearCoefficients];
  /** The interval of the independent variable on which the statement is defined. */
  domainBound?: Domain;
}

declare module '#core/math/parsenode/base' {
  interface Base {
    getGraphInfo(policy: GraphingPolicy, concreteTree: Base): GraphInfo;
    /** Only of concrete trees; absent unless the tree is a straight line. */
    getLinearCoefficients(): GraphInfo['linearCoefficients'];
  }
  interface MetaData {
    colorLatexValue?: string | readonly string[];
  }
}

export function install(): void {
  Base.prototype.getGraphInfo = function (policy, concreteTree) {
    // The elements of a list have no item of their own.
    const { color = '' } = this.userData ?? {};
    const { linearCoefficients, domainBound } = describeCurve(concreteTree);
    return {
      graphMode: this.getGraphMode(policy, concreteTree),
      color: getDisplayColor({ color }, this.metaData),
      operator: this.getOperator(),
      isLinear: linearCoefficients !== undefined,
      linearCoefficients,
      domainBound,
    };
  };

  Base.prototype.getLinearCoefficients = function () {
    const symbols = this.getDependencies();
    if (symbols.length === 0) return [Number(this.asValue()), 0];
    if (symbols.length > 1) return undefined;
    const node = this as Base as Expression;
    if (node.polynomialOrder(symbols[0]) > 1) return undefined;
    const [constant, slope = 0] = coefficientValues(node, symbols[0]);
    return [constant, slope];
  };
  OrderedPair.prototype.getLinearCoefficients = function () {
    const [x, y] = this.args.map((coordinate) => coordinate.getLinearCoefficients());
    return x && y && [x as LinearCoefficients, y as LinearCoefficients];
  };
}

function describeCurve(concreteTree: Base): Pick<GraphInfo, 'linearCoefficients' | 'domainBound'> {
  const symbols = concreteTree.getDependencies();
  if (symbols.length > 2) return {};
  if (symbols.length === 2) return { domainBound: unknownDomain() };
  const domainBound = concreteTree.boundDomain(symbols[0] ?? 'x');
  const isCertain = symbols.length === 0 || domainBound.type === 'known';
  return {
    domainBound,
    linearCoefficients: isCertain ? concreteTree.getLinearCoefficients() : undefined,
  };
}
