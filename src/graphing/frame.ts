import type { Rect } from '#core/math/recttransformation';
import type { ImageModel } from '#graphing-calc/models/image';
import type { ClickableObjectsLayer } from './clickableobject-layer';
import type { DrawingContext } from './drawing-context';
import type { ScaleAxis } from './grapher';
import type { GraphSketch } from './graphsketch';
import type { POILabelsLayer } from './poilabelslayer';
import type { Projection } from './projection';

/** What the layers of the graph paper draw, and on what: one redraw of the paper, or one picture. */
export interface Frame {
  ctx: DrawingContext;
  projection: Projection;
  sketches: ReadonlyMap<string, GraphSketch>;
  images: ReadonlyMap<string, ImageModel>;
  /** The ids of both, the lowest first. */
  order: readonly string[];
  /** The movable points are drawn over all graphs, not among them. */
  showMovablePoints: boolean;
  /** What the labels keep clear of, besides all that is drawn. */
  obstacles: Rect[];

  // What the user does to the graph, which pictures leave out

  /** The axis that is scaled. */
  scaleAxis?: ScaleAxis;
  /** They know which points are looked at, and which objects are pressed. */
  labels?: POILabelsLayer;
  clickables?: ClickableObjectsLayer;
}
