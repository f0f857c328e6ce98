/** The commands that draw or describe data. Each can only stand as a whole statement. */
import { Expression } from './expression';

/** The base of a command's nodes, which know the name under which frames offer it. */
function command(symbol: string) {
  return class extends Expression {
    get _symbol(): string {
      return symbol;
    }
  };
}

export class Polygon extends command('polygon') {}

export class Histogram extends command('histogram') {}

export class DotPlot extends command('dotplot') {}

export class BoxPlot extends command('boxplot') {}

export class TTest extends command('ttest') {}

export class IndependentTTest extends command('ittest') {}

/** The five numbers of a box plot. */
export class Stats extends command('stats') {}

export type SolidName = 'cube' | 'sphere' | 'cone' | 'dodecahedron' | 'octahedron' | 'tetrahedron';

/** A solid in space. */
export class Object3D extends Expression {
  constructor(
    args: readonly Expression[],
    readonly _symbol: SolidName,
  ) {
    super(args);
  }

  override copyWithArgs(args: readonly Expression[]): Object3D {
    return new Object3D(args, this._symbol);
  }
}
