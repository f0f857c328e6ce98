import { SvgClasses } from './seams';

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
  | 'rect'
  | 'fill'
  | 'stroke'
  | 'fillRect'
  | 'clearRect'
  | 'fillText'
  | 'strokeText'
  | 'drawImage'
  | 'createPattern'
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
>;

/** Saves the drawing state. In a vector picture, all until its restoring forms a group of the class. */
export function saveWithClass(ctx: DrawingContext, className: string) {
  SvgClasses.save(ctx, className);
  ctx.save();
  SvgClasses.restore(ctx);
}
