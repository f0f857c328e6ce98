/** The commands that draw or describe data. Each can only stand as a whole statement. */
import { Expression } from './expression';

export class Polygon extends Expression {
  get _symbol(): string {
    return 'polygon';
  }
}

export class Histogram extends Expression {
  get _symbol(): string {
    return 'histogram';
  }
}

export type SolidName = 'cube' | 'sphere' | 'cone' | 'dodecahedron' | 'octahedron' | 'tetrahedron';

/** A solid in space. */
export class Object3D extends Expression {
  readonly _symbol: SolidName;

  constructor(args: readonly Expression[], name: SolidName) {
    super(args);
    this._symbol = name;
  }

  override copyWithArgs(args: readonly Expression[]): Object3D {
    return new Object3D(args, this._symbol);
  }
}

export class DotPlot extends Expression {
  get _symbol(): string {
    return 'dotplot';
  }
}

export class BoxPlot extends Expression {
  get _symbol(): string {
    return 'boxplot';
  }
}

export class TTest extends Expression {
  get _symbol(): string {
    return 'ttest';
  }
}

export class IndependentTTest extends Expression {
  get _symbol(): string {
    return 'ittest';
  }
}

/** The five numbers of a box plot. */
export class Stats extends Expression {
  get _symbol(): string {
    return 'stats';
  }
}
