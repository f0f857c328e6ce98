import * as SvgClasses from './svg-classes';

/**
 * What the layers of the graph paper draw with: the calls of a canvas context that a recorder of
 * vector pictures offers as well. Nothing here reads pixels back or measures text. A path keeps its
 * place when the state in which it was traced is restored before it is stroked.
 */
export type DrawingContext = Pick<
  CanvasRenderingContext2D,
  | 'save'
  | 'restore'
  | 'scale'
  | 'rotate'
  | 'translate'
  | 'beginPath'
  | 'closePath'
  | 'moveTo'
  | 'lineTo'
  | 'arc'
  | 'ellipse'
  | 'rect'
  | 'fill'
  | 'stroke'
  | 'fillRect'
  | 'clearRect'
  | 'fillText'
  | 'strokeText'
  | 'setLineDash'
  | 'fillStyle'
  | 'strokeStyle'
  | 'globalAlpha'
  | 'lineWidth'
  | 'lineJoin'
  | 'lineCap'
  | 'miterLimit'
  | 'font'
  | 'textAlign'
> &
  Partial<PictureStructure> & {
    /** Only how many dots of the surface a pixel has is asked for. */
    getTransform(): { a: number };
    drawImage(
      picture: HTMLImageElement | HTMLCanvasElement,
      x: number,
      y: number,
      width: number,
      height: number,
    ): void;
    createPattern(picture: HTMLImageElement, repetition: 'repeat'): CanvasPattern | null;
  };

/** What only a recorder of vector pictures knows. The layers use it through `SvgGroups` and `SvgClasses`. */
export interface PictureStructure {
  _lmrStartNamedGroup(name: string): void;
  _lmrEndNamedGroup(): void;
  _lmrSetTitle(title: string): void;
  _lmrSaveClassName(className: string): void;
  _lmrRestoreClassName(): void;
}

/** Saves the drawing state. In a vector picture, all until its restoring forms a group of the class. */
export function saveWithClass(ctx: DrawingContext, className: string) {
  SvgClasses.save(ctx, className);
  ctx.save();
  SvgClasses.restore(ctx);
}
