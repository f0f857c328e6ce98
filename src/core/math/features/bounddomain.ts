/** Feature: the interval of a variable on which a resolved tree is defined, as far as linear conditions tell. */
import { Base, BaseComparator, Constant, Expression, List, Piecewise } from '#parsenodes';
import { table } from '../comparators';
import {
  allReals,
  type Domain,
  emptyDomain,
  intersectDomains,
  knownDomain,
  unknownDomain,
} from '../domaintypes';
import { coefficientValues } from './polynomialcoefficients';

declare module '#core/math/parsenode/base' {
  interface Base {
    /** Where the symbol may lie for this tree to be defined, or to hold if it is a condition. */
    boundDomain(symbol: string): Domain;
  }
}

export function install(): void {
  Base.prototype.boundDomain = unknownDomain;
  Expression.prototype.boundDomain = function (symbol) {
    return intersectionOf(this.args, symbol);
  };
  Constant.prototype.boundDomain = function () {
    return this.isNaN() ? emptyDomain() : allReals();
  };
  List.prototype.boundDomain = function (symbol) {
    if (!this.dependsOn(symbol)) return allReals();
    const domains = this.args.map((element) => element.boundDomain(symbol));
    return domains.every((domain) => isSame(domain, domains[0])) ? domains[0] : unknownDomain();
  };
  Piecewise.prototype.boundDomain = function (symbol) {
    const [condition, whereTrue, elsewhere] = this.args;
    const isRestriction = elsewhere instanceof Constant && elsewhere.isNaN();
    return isRestriction ? intersectionOf([condition, whereTrue], symbol) : unknownDomain();
  };
  BaseComparator.prototype.boundDomain = function (symbol) {
    if (!this.dependsOn(symbol)) return allReals();
    const { operator, _difference } = this;
    if (operator === undefined || operator === '=') return unknownDomain();
    const whereDefined = _difference.boundDomain(symbol);
    const hasOtherSymbols = _difference.getDependencies().length > 1;
    if (hasOtherSymbols || _difference.polynomialOrder(symbol) > 1) return unknownDomain();

    // The symbol can stand in a condition alone.
    const [constant, slope = 0] = coefficientValues(_difference, symbol);
    if (Number.isNaN(constant) || Number.isNaN(slope)) return emptyDomain();
    if (slope === 0) {
      const holds = table[operator].inclusive ? constant >= 0 : constant > 0;
      return holds ? whereDefined : emptyDomain();
    }
    const border = 0 - constant / slope;
    return intersectDomains(
      whereDefined,
      knownDomain(
        slope < 0 ? [Number.NEGATIVE_INFINITY, border] : [border, Number.POSITIVE_INFINITY],
      ),
    );
  };
}

function intersectionOf(nodes: readonly Expression[], symbol: string): Domain {
  let domain = allReals();
  for (const node of nodes) domain = intersectDomains(domain, node.boundDomain(symbol));
  return domain;
}

/** Unknown domains are never the same. */
function isSame(a: Domain, b: Domain): boolean {
  if (a.type !== 'known' || b.type !== 'known') return false;
  return a.bounds[0] === b.bounds[0] && a.bounds[1] === b.bounds[1];
}
