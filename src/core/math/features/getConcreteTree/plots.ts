/** Resolution of the commands that draw or describe data. */
import {
  BoxPlot,
  Constant,
  DotPlot,
  type Expression,
  Histogram,
  IndependentTTest,
  List,
  Object3D,
  OrderedPair,
  Polygon,
  TTest,
} from '#parsenodes';
import { functionUnsupported, illegalBinWidth } from '../../errormsg';
import { maybeRational } from '../../maybe-rational';
import { ValueType } from '../../types';
import { resolveArgs, resolveListAware } from './broadcast';

export function install(): void {
  // The frame must offer the command.
  for (const { prototype } of [Histogram, DotPlot, BoxPlot, TTest, IndependentTTest, Object3D]) {
    // Resolution below asks the frame whether it has the command's own symbol, so a cached tree
    // depends on that entry as well as on the dependencies of the arguments.
    prototype.getCacheKeys = function () {
      return [...this.getDependencies(), this._symbol];
    };
  }

  for (const { prototype } of [Histogram, DotPlot, BoxPlot, TTest, IndependentTTest]) {
    prototype._getConcreteTree = function (policy, frame) {
      if (!frame.has(this._symbol)) throw functionUnsupported(this._symbol);
      const given = resolveArgs(this, policy, frame);
      const hasBins = this._symbol === 'histogram' || this._symbol === 'dotplot';
      // Only these two commands have a bin width to fill in and check. It happens before the type
      // check, which therefore sees the completed arguments.
      const args = hasBins ? resolveBinnedPlot(this._symbol, given) : given;
      this.typeCheck(policy, args);
      return this.copyWithArgs(args);
    };
  }

  Object3D.prototype._getConcreteTree = function (policy, frame) {
    return resolveListAware(this, policy, frame);
  };

  // Whatever form the arguments take, the result has a single argument. Three separate points, for
  // example, become one list of three, while a lone list of points is kept as it is.
  Polygon.prototype._getConcreteTree = function (policy, frame) {
    const args = resolveArgs(this, policy, frame);
    this.typeCheck(policy, args);
    if (args.length === 1 && args[0].valueType === ValueType.ListOfPoint) return new Polygon(args);
    if (args.every((arg) => arg.valueType === ValueType.Point)) {
      return new Polygon([new List(args)]);
    }
    // The type check leaves two lists of coordinates, or a list and a number.
    return new Polygon([new OrderedPair(this.args).getConcreteTree(policy, frame)]);
  };
}

/** The data, if there are any, and a bin width that can be drawn. */
function resolveBinnedPlot(symbol: string, args: readonly Expression[]): readonly Expression[] {
  if (args.length === 0) return args;
  // A missing width counts as 1 and is written into the result: data alone come back as the data
  // and 1.
  const [data, width = new Constant(maybeRational(1, 1)), ...rest] = args;
  const symbols = width.getDependencies();
  // Dependencies are ruled out first, because the value read next is meaningful only for a width
  // that depends on nothing.
  if (symbols.length > 0) throw illegalBinWidth(symbol).setDependencies(symbols);
  const value = width.asValue();
  // A list of widths, NaN, an infinite width, 0 and negative numbers all end here; 0.5 passes.
  if (width.valueType !== ValueType.Number || !Number.isFinite(value) || Number(value) <= 0) {
    throw illegalBinWidth(symbol);
  }
  return [data, width, ...rest];
}
