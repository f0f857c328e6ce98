/** What the label of one point says, where it is and how it looks. */
import { shadeColor } from '#core/lib/color-helpers';
import { coordinate, point as pointLabels, type ValueLabel } from '#core/lib/label';
import { classifyLabelText } from '#core/math/interpolatedlabel';
import { POIType } from '#core/math/poi-type';
import type { Rect } from '#core/math/recttransformation';
import type { SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import type { PointLabelRequest } from '../automatic-label-placer/point-candidates';
import { getSizeFactor, pickOwn } from '../graphslayer/points';
import type { POI } from '../poi';
import type { Projection } from '../projection';
import type { Viewport } from '../viewport';

export const TRACE_ID = '*trace*';

/** Why a label shows. Labels that always show count as opened. */
export type LabelKind = 'opened' | 'hovered' | 'trace';

export interface LabelContent {
  /** The graph has a hole at the point. */
  is_hole: boolean;
  /** The last two are fields in which the user edits the label. */
  type: 'text' | 'latex' | 'mixed' | 'MATH' | 'TEXT';
  text: string;
}

/** The label of one point. Lengths are pixels. */
export interface RenderedLabel
  extends Omit<PointLabelRequest, 'width' | 'height' | 'keepOrientation'> {
  id: string;
  sketchId: string;
  /** The point in graph units. */
  x: number;
  y: number;
  rotation: number;
  /** Where the label was put. */
  box?: Rect;
  labelDOM?: HTMLElement;
  classes: Record<string, boolean>;
  styles: Record<string, string>;
  dotStyles: Record<string, string>;
  content: LabelContent;
  /** In pictures. */
  hasOutline: boolean;
}

interface LabelState {
  kind: LabelKind;
  /** Its label is open, whether it shows for that reason or not. */
  isOpen: boolean;
  takingScreenshot: boolean;
  isUnderFinger: boolean;
  previous?: RenderedLabel;
}

/** In letters. Much longer ones would stop the page at every redraw. */
const LONGEST_TEXT = 2000;
const DOT_RADIUS = 10;
const DOT_RADIUS_PROJECTED = 14;
/** What a finger covers around the point that it traces. */
const FINGER_RADIUS = 45;

export function renderLabel(
  poi: POI,
  projection: Projection,
  { kind, isOpen, takingScreenshot, isUnderFinger, previous }: LabelState,
): RenderedLabel {
  const { x, y, sketch, pointIdxOnBranch: index } = poi;
  const firstBranch = sketch?.branches[0];
  const isTrace = kind === 'trace';
  const isInteractive = poi.hasInteractiveLabel();
  const isPersistent = poi.isPersistent();
  const { x: pt_x, y: pt_y } = projection.map_pt({ x, y });
  const rotation = pickFinite(poi.getLabelRotation(), index, 0);
  const size = pickFinite(poi.getLabelSize(), index, 1);
  const content = getContent(poi, projection.viewport);
  const styles: Record<string, string> = {
    left: `${pt_x}px`,
    top: `${pt_y}px`,
    'font-size': `${Math.round(1100 * size) / 10}%`,
    opacity: String(pickFinite(poi.getPointOpacity(), index, 1)),
  };
  // Pictures turn the label when they draw it.
  if (rotation !== 0 && !takingScreenshot) styles.transform = `rotate(${rotation}rad)`;
  if (isPersistent && sketch) {
    const lightness = isInteractive && !isOpen ? 0.5 : 0.3;
    const { color } = sketch;
    styles.color = Array.isArray(color) ? color[index] : shadeColor(color, lightness);
  }
  const traceColor = isTrace && sketch ? [sketch.color].flat()[0] : undefined;
  return {
    id: isTrace ? TRACE_ID : String(poi.id),
    sketchId: sketch?.id ?? '',
    x,
    y,
    pt_x,
    pt_y,
    rotation,
    content,
    styles,
    pt_radius: isUnderFinger ? FINGER_RADIUS : getRadius(projection, firstBranch?.pointSize, index),
    // With room for the label there.
    enforceOrientation:
      isUnderFinger && pt_y > 2 * FINGER_RADIUS ? 'above_auto' : firstBranch?.labelOrientation,
    nakedLabel: firstBranch?.nakedLabel === true,
    classes: {
      'lmr-poi-label': true,
      'lmr-tracept': isTrace,
      'lmr-opened': kind === 'opened' || isPersistent,
      'lmr-hole': content.is_hole,
      'lmr-show-border': isTrace || isInteractive || !isPersistent,
      'lmr-hide-dot': !isTrace && (isInteractive || poi.isAttachedToPlottedPoint()),
      'lmr-editable-label': poi.hasEditableLabel() && !takingScreenshot,
      'lmr-has-outline': poi.getTextOutline(),
    },
    dotStyles: traceColor ? { background: traceColor, 'border-color': traceColor } : {},
    hasOutline: poi.getTextOutline() || poi.hasEditableLabel(),
    labelDOM: previous?.labelDOM,
    priorOrientation: previous?.priorOrientation,
  };
}

function getRadius(
  { settings }: Projection,
  size: SketchBranch['pointSize'],
  index: number,
): number {
  const radius = settings.config.getProperty('projectorMode') ? DOT_RADIUS_PROJECTED : DOT_RADIUS;
  const factor = getSizeFactor(size, index);
  return factor >= 0 && factor < Infinity ? radius * factor : radius;
}

function pickFinite(values: number | number[] | undefined, index: number, fallback: number) {
  const value = pickOwn(values, index);
  return value !== undefined && Number.isFinite(value) ? value : fallback;
}

/** The text of the label, or the coordinates of the point. */
function getContent(poi: POI, viewport: Viewport): LabelContent {
  const label = poi.getLabel().slice(0, LONGEST_TEXT);
  if (label !== '') {
    const type = classifyLabelText(label);
    return { is_hole: false, type, text: type === 'latex' ? label.slice(1, -1) : label };
  }
  const [x, y] = getCoordinates(poi, viewport);
  return {
    is_hole: !Number.isFinite(y.value),
    type: 'latex',
    text: `\\left(${toLatex(x)},\\space ${toLatex(y)}\\right)`,
  };
}

function getCoordinates(poi: POI, viewport: Viewport): ValueLabel[] {
  const { width, height } = viewport;
  const mode = poi.getGraphMode();
  const curve = poi.getCompiledFunction();
  if (poi.type === POIType.TRACE && curve) {
    // The value shown belongs to the number shown, not to the exact one.
    if (mode === GraphMode.Y) return pointLabels(poi.x, width, height, curve);
    if (mode === GraphMode.X) return pointLabels(poi.y, width, height, curve).reverse();
  }
  return [coordinate(poi.x, width), coordinate(poi.y, height)];
}

/** With the commands of signs that are also spoken. */
function toLatex({ string, mantissa, superscript }: ValueLabel): string {
  if (string === 'undefined') return '\\mathrm{undefined}';
  const text = mantissa === undefined ? string : `${mantissa}^{${superscript}}`;
  return text.replace('π', '\\pi ').replace('×', '\\times ');
}
