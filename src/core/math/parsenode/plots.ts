/** The commands that draw or describe data. Each can only stand as a whole statement. */
import { Expression } from './expression';

export class Polygon extends Expression {
  override get type(): string {
    return 'Polygon';
  }

  get _symbol(): string {
    return 'polygon';
  }
}

export class Histogram extends Expression {
  override get type(): string {
    return 'Histogram';
  }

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

  override get type(): string {
    return 'Object3D';
  }

  override copyWithArgs(args: readonly Expression[]): Object3D {
    return new Object3D(args, this._symbol);
  }
}

export class DotPlot extends Expression {
  override get type(): string {
    return 'DotPlot';
  }

  get _symbol(): string {
    return 'dotplot';
  }
}

export class BoxPlot extends Expression {
  override get type(): string {
    return 'BoxPlot';
  }

  get _symbol(): string {
    return 'boxplot';
  }
}

export class TTest extends Expression {
  override get type(): string {
    return 'TTest';
  }

  get _symbol(): string {
    return 'ttest';
  }
}

export class IndependentTTest extends Expression {
  override get type(): string {
    return 'IndependentTTest';
  }

  get _symbol(): string {
    return 'ittest';
  }
}

/** The five numbers of a box plot. */
export class Stats extends Expression {
  override get type(): string {
    return 'Stats';
  }

  get _symbol(): string {
    return 'stats';
  }
}
