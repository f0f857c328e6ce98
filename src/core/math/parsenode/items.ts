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
  readonly center: Formula;
  readonly radianAngle: Formula;
  readonly width: Formula;
  readonly height: Formula;
  readonly opacity: Formula;
  readonly moveStrategy?: MoveStrategy;

  constructor(parts: ImageParts, moveStrategy?: MoveStrategy) {
    super();
    this.center = parts.center;
    this.radianAngle = parts.radianAngle;
    this.width = parts.width;
    this.height = parts.height;
    this.opacity = parts.opacity;
    this.moveStrategy = moveStrategy;
    this.mergeDependencies(this.center, this.radianAngle, this.width, this.height, this.opacity);
  }

  override get isImage(): boolean {
    return true;
  }
}

export class Simulation extends Base {
  /** How often a second the rules run. */
  readonly fps: Formula;

  constructor(fps: Formula) {
    super();
    this.fps = fps;
    this.mergeDependencies(fps);
  }

  override get isSimulation(): boolean {
    return true;
  }
}
