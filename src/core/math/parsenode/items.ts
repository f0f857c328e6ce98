/** The nodes of the items that are no text: images and simulations. */
import type { MoveStrategy } from '../evaluation-state-record';
import { Base, type ErrorNode } from './base';
import type { Expression } from './expression';

type Formula = Expression | ErrorNode;

export interface ImageParts {
  center: Formula;
  radianAngle: Formula;
  width: Formula;
  height: Formula;
  opacity: Formula;
}

export class Image extends Base {
  constructor(
    readonly parts: Readonly<ImageParts>,
    readonly moveStrategy?: MoveStrategy,
  ) {
    super();
    const { center, radianAngle, width, height, opacity } = parts;
    this.mergeDependencies(center, radianAngle, width, height, opacity);
  }

  override get isImage(): boolean {
    return true;
  }
}

export class Simulation extends Base {
  /** `fps` is how often a second the rules run. */
  constructor(readonly fps: Formula) {
    super();
    this.mergeDependencies(fps);
  }

  override get isSimulation(): boolean {
    return true;
  }
}
