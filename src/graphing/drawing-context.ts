/**
 * What the layers of the graph paper draw with: the calls of a canvas context that a recorder of
 * vector pictures offers as well. Nothing here reads pixels back or measures text.
 */
export type DrawingContext = Pick<
  CanvasRenderingContext2D,
  | 'save'
  | 'restore'
  | 'scale'
  | 'rotate'
  | 'translate'
  | 'transform'
  | 'setTransform'
  | 'beginPath'
  | 'closePath'
  | 'moveTo'
  | 'lineTo'
  | 'arc'
  | 'rect'
  | 'fill'
  | 'stroke'
  | 'fillRect'
  | 'strokeRect'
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
  | 'font'
  | 'textAlign'
  | 'textBaseline'
> & {
  /** While set, shapes only add to the current path: the one who set it begins and fills it. */
  lumaro_batching?: boolean;
};
