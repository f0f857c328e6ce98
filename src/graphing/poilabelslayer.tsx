/**
 * The texts that float beside points: labels of plotted points, the coordinates of points that the
 * user opened or looks at, and those of the point that a trace has reached.
 *
 * They are elements over the canvas, made anew from the graphs on every redraw, measured and put
 * where they cover least. A label then keeps its side until the graph has changed and settled. For
 * pictures the same elements are drawn.
 */
import './poilabelslayer.css';
import { POIType } from '#core/math/poi-type';
import * as Expression from '#graphing-calc/models/expression';
import { Class, For } from '#lmrview';
import {
  buildStaticEnvGetter,
  computePositions,
  generateCandidatesForPoint,
} from './automatic-label-placer';
import { computeDrawingCommandsForDOMLabel, drawCommandsToCtx } from './canvas-labels';
import { OFFSCREEN_RENDER_MARGIN } from './constants';
import type { Frame } from './frame';
import type { Grapher } from './grapher';
import { getCoordsString } from './movablepointslayer';
import { POI } from './poi';
import type { InteractiveLabel } from './poicontroller/hit-test';
import { LabelContentView } from './poilabelslayer/label-content';
import {
  type LabelContent,
  type LabelKind,
  type RenderedLabel,
  renderLabel,
  TRACE_ID,
} from './poilabelslayer/rendered-label';
import { getDistance, type Point, type Projection } from './projection';
import * as SvgGroups from './svg-groups';
import type { TraceInfo } from './trace-info';

/**
 * A redraw has a fixed order: `_computeLabels` decides which labels show, `update` brings the
 * elements in line with them, and `positionLabels` measures those elements and moves them. What
 * shows depends on `openedPOI2Sketch`, `hoveredPOI` and `traceInfo`, which are set between redraws
 * and take effect with the next one. Labels are replaced on each redraw, so what must last, such
 * as the side, is handed on through the previous label of the same id.
 */
export class POILabelsLayer extends Class<{ grapher: () => Grapher }> {
  grapher!: Grapher;
  /** By id: those of the points, and last the one of the trace, over all others. */
  cachedLabelDict!: Map<string, RenderedLabel>;
  /** The points whose labels the user opened, with the ids of their sketches. */
  openedPOI2Sketch!: Map<number, string>;
  /**
   * May be set to a point of an older graph: each redraw replaces it with the matching point of
   * the present graph, or clears it.
   */
  hoveredPOI?: POI;
  /** All points of its graph, as they were with it. */
  private _hoveredPeers!: readonly POI[];
  /**
   * Adds a label only while it has a `pt`.
   */
  traceInfo?: TraceInfo;
  /**
   * True until the next placement, which resets it.
   */
  labelsDirty!: boolean;
  /**
   * Known only once the layer is mounted. `copyToCtx` needs it to turn places on the paper into
   * places in the window.
   */
  private _rootNode!: HTMLElement;

  override init() {
    this.grapher = this.props.grapher();
    this.cachedLabelDict = new Map();
    this.openedPOI2Sketch = new Map();
    this._hoveredPeers = [];
    this.labelsDirty = false;
  }

  template() {
    return (
      <For each={() => [...this.cachedLabelDict.keys()]}>
        <div
          class="lmr-graph-outer"
          style={() => ({
            'z-index': '0',
            '--lmr-outline': this.grapher.settings.getBackgroundColor(),
          })}
          didMount={(node) => {
            this._rootNode = node;
          }}
        >
          {(id: string) => this._renderLabel(id)}
        </div>
      </For>
    );
  }

  private _renderLabel(id: string) {
    // Looked up anew at each use, because a redraw puts another object under the same id while the
    // element stays.
    const label = () => this.cachedLabelDict.get(id)!;
    return (
      <div class={() => label().classes} style={() => label().styles}>
        <div class="lmr-pt" style={() => label().dotStyles} />
        <div
          class="lmr-label"
          didMount={(node) => {
            label().labelDOM = node;
          }}
        >
          <LabelContentView
            controller={() => this.grapher.controller}
            content={() => this._getShownContent(label())}
            itemId={() => label().sketchId}
            coordinates={() => {
              const { x, y } = label();
              return getCoordsString(x, y, this.grapher.getProjection().viewport);
            }}
            onFocusedChanged={() => this.update()}
          />
        </div>
      </div>
    );
  }

  /**
   * An editable label in one of the two field modes gets an empty text here, since the field reads
   * the label from the item itself. Otherwise the content passes through unchanged.
   */
  private _getShownContent({ classes, content, sketchId }: RenderedLabel): LabelContent {
    const mode = this.grapher.controller.getItemEditableLabelMode(sketchId);
    const isField = classes['lmr-editable-label'] && (mode === 'MATH' || mode === 'TEXT');
    return isField ? { is_hole: false, type: mode, text: '' } : content;
  }

  /** The labels avoid the ink: what is drawn so far, on a canvas that can be read. */
  redraw(frame: Frame, ink: CanvasRenderingContext2D) {
    // This must run while `cachedLabelDict` still holds the old labels, because they are the
    // previous ones that `_computeLabel` looks up.
    const labels = [...this._computeLabels(frame.projection)];
    this.cachedLabelDict = new Map(labels.sort(([a], [b]) => compareIds(a, b)));
    // The elements have to exist with their new content before they can be measured in the next
    // step.
    this.update();
    this.positionLabels(frame, ink);
  }

  /** Draws the labels into a picture, with sides chosen for its canvas. */
  drawForScreenshot(frame: Frame, ink: CanvasRenderingContext2D) {
    this.redraw(frame, ink);
    this.copyToCtx(frame.ctx);
  }

  copyToCtx(ctx: Frame['ctx']) {
    const origin = this._rootNode.getBoundingClientRect();
    SvgGroups.save(ctx, 'labels');
    for (const label of this.cachedLabelDict.values()) {
      const { labelDOM, pt_x, pt_y, rotation, styles, hasOutline } = label;
      // A label without an element has nothing to copy.
      if (!labelDOM) continue;
      const commands = computeDrawingCommandsForDOMLabel(labelDOM, {
        pointCenterX: pt_x + origin.left,
        pointCenterY: pt_y + origin.top,
        hasOutline,
      });
      // Opacity, shift and rotation belong to one label. Without the save and restore they would
      // add up from label to label.
      ctx.save();
      ctx.globalAlpha = Number(styles.opacity);
      ctx.translate(pt_x, pt_y);
      ctx.rotate(rotation);
      drawCommandsToCtx(commands, ctx);
      ctx.restore();
    }
    SvgGroups.restore(ctx);
  }

  /** The next placement may choose new sides. */
  markLabelsDirty() {
    this.labelsDirty = true;
  }

  // Which labels show

  openPOI({ id, sketch }: POI) {
    // A point without a sketch cannot be opened, because the id of the sketch is needed to find
    // the point again on the next redraw.
    if (sketch) this.openedPOI2Sketch.set(id, sketch.id);
  }

  closePOI({ id }: POI) {
    this.openedPOI2Sketch.delete(id);
  }

  clearOpenedPOI() {
    this.openedPOI2Sketch.clear();
  }

  isOpenPOI({ id }: POI): boolean {
    return this.openedPOI2Sketch.has(id);
  }

  /**
   * The hovered point is compared as an object and not by its id, so `hoveredPOI` has to be
   * brought up to date before labels are computed.
   */
  isHiddenInteractiveLabel(poi: POI): boolean {
    return poi.hasInteractiveLabel() && !this.isOpenPOI(poi) && poi !== this.hoveredPOI;
  }

  /**
   * An editable label wins over a draggable one wherever it comes in the order, so the loop
   * returns at once for the former and only remembers the first of the latter. The boxes date from
   * the last placement, and a label that was not placed has none. A place exactly on the edge is
   * outside.
   */
  getInteractiveLabelUnderPoint({ x, y }: Point): InteractiveLabel | undefined {
    let draggable: InteractiveLabel | undefined;
    for (const label of this.cachedLabelDict.values()) {
      const { box } = label;
      const isInside = box && box.left < x && x < box.right && box.top < y && y < box.bottom;
      const model = isInside ? this.grapher.controller.getItemModel(label.sketchId) : undefined;
      if (model?.type !== 'expression') continue;
      if (Expression.hasEditableLabel(model)) return { type: 'editable-label' };
      if (!draggable && Expression.isDraggableAndHidden(model)) {
        draggable = { type: 'draggable-label', label: { id: model.id, x: label.x, y: label.y } };
      }
    }
    return draggable;
  }

  private _computeLabels(projection: Projection): Map<string, RenderedLabel> {
    const { grapher, traceInfo } = this;
    const previous = this.cachedLabelDict;
    const labels = new Map<string, RenderedLabel>();
    const add = (poi: POI, kind: LabelKind) => {
      const label = this._computeLabel(poi, projection, kind, previous);
      if (label) labels.set(label.id, label);
    };
    // Comes first, since the cursor and the labels below depend on the point that is hovered now.
    this._followHoveredPOI(projection);
    // Taking a picture must not change the cursor on the live paper.
    if (!projection.settings.takingScreenshot) this._setCursor();
    for (const sketch of grapher.graphSketches.values()) {
      if (sketch.visible) for (const poi of sketch.labels) add(poi, 'opened');
    }
    // An open point whose graph is hidden or no longer has it is closed for good. Deleting from a
    // map during its own iteration is allowed in JavaScript.
    for (const [id, sketchId] of this.openedPOI2Sketch) {
      const sketch = grapher.getGraphSketch(sketchId);
      const poi = sketch?.visible ? sketch.getPOIById(id) : undefined;
      if (poi) add(poi, 'opened');
      else this.openedPOI2Sketch.delete(id);
    }
    const { hoveredPOI } = this;
    // An open point already has its label, and adding it again would turn that one into a hovered
    // label.
    if (hoveredPOI && !this.isOpenPOI(hoveredPOI)) add(hoveredPOI, 'hovered');
    if (traceInfo?.pt) {
      const { sketch, branch, pt, type = POIType.TRACE } = traceInfo;
      // The point of a trace is made anew on each redraw, so its previous label is found by
      // `TRACE_ID` and not by the id of the point.
      add(new POI(pt.x, pt.y, type, sketch, branch, 0), 'trace');
    }
    return labels;
  }

  /** The graph may have changed under a pointer that rests, and its points may have moved on. */
  private _followHoveredPOI(projection: Projection) {
    const { grapher, hoveredPOI: old } = this;
    const sketch = old?.sketch && grapher.getGraphSketch(old.sketch.id);
    if (!sketch?.visible) {
      this.hoveredPOI = undefined;
      return;
    }
    // Intersections arrive after their curve.
    const isAwaited = sketch.branches.every(({ poi }) => !poi?.intersections);
    // Until then the old point is kept, and its peers too, so that the comparison can be made once
    // the intersections are there.
    if (old!.type === POIType.INTERSECTION && isAwaited) return;
    const points = sketch.getPOI();
    // The same id is the best match. Only when it is gone does the distance decide.
    this.hoveredPOI =
      sketch.getPOIById(old!.id) ?? findSuccessor(old!, this._hoveredPeers, points, projection);
    this._hoveredPeers = points;
  }

  private _setCursor() {
    const { grapher, hoveredPOI: poi } = this;
    // Without a hovered point this is undefined, which leaves the layer without a class.
    const state = poi && (this.isOpenPOI(poi) ? 'opened' : 'closed');
    grapher.setLayerClass('hoveredPOI', state && `lmr-mouse-over-${state}-poi`);
    const canOpen = poi?.hasInteractiveLabel() && !poi.bareLabel;
    grapher.setLayerClass('interactiveLabel', canOpen ? 'lmr-mouse-over-opened-poi' : undefined);
  }

  private _computeLabel(
    poi: POI,
    projection: Projection,
    kind: LabelKind,
    previous: ReadonlyMap<string, RenderedLabel>,
  ): RenderedLabel | undefined {
    const takingScreenshot = projection.settings.takingScreenshot === true;
    const { x, y } = projection.map_pt(poi);
    // The margin lets a label stay whose point is slightly off the paper, as its text may still
    // reach in.
    if (!projection.coordsAreOnscreen(x, y, OFFSCREEN_RENDER_MARGIN)) return undefined;
    if (this.isHiddenInteractiveLabel(poi)) return undefined;
    if (poi.hasEditableLabel()) {
      const item = this.grapher.controller.getItemModel(poi.sketch?.id ?? '');
      if (item?.type === 'expression' && !Expression.isSinglePoint(item)) return undefined;
      // A field that nobody has filled in is no request for the coordinates.
      if (takingScreenshot && poi.getLabel().trim() === '') return undefined;
    }
    return renderLabel(poi, projection, {
      kind,
      takingScreenshot,
      isOpen: this.isOpenPOI(poi),
      isUnderFinger: kind === 'trace' && this.traceInfo?.isUnderFinger === true,
      previous: previous.get(kind === 'trace' ? TRACE_ID : String(poi.id)),
    });
  }

  private positionLabels({ projection, obstacles }: Frame, ink: CanvasRenderingContext2D) {
    // The flag is read and reset together, so one call of `markLabelsDirty` frees the sides for a
    // single placement.
    const keepOrientation = !this.labelsDirty;
    this.labelsDirty = false;
    const getEnv = buildStaticEnvGetter(ink, projection.screen, obstacles);
    const labels: RenderedLabel[] = [];
    const candidates = [...this.cachedLabelDict.values()].flatMap((label) => {
      const { clientWidth: width = 0, clientHeight: height = 0 } = label.labelDOM ?? {};
      // An element without a size cannot be placed. It is left out of `labels` and of the
      // candidates alike, so that the indexes of both lists keep matching.
      if (width === 0 || height === 0) return [];
      labels.push(label);
      return [generateCandidatesForPoint(getEnv, { ...label, width, height, keepOrientation })];
    });
    // The boxes come in the order of the candidates, so the index leads back to the label.
    for (const [index, box] of computePositions(candidates).entries()) {
      const label = labels[index];
      label.priorOrientation = box.orientation;
      label.box = box;
      const element = label.labelDOM!;
      element.style.transform = box.transform!;
      if (element.classList.contains('lmr-enable-transition')) continue;
      // The first place is taken at once; from there the label glides.
      setTimeout(() => element.classList.add('lmr-enable-transition'), 1);
    }
  }
}

/** What an old point has become: the point nearest to it, unless that was another one before. */
function findSuccessor(
  old: POI,
  peers: readonly POI[],
  points: readonly POI[],
  projection: Projection,
): POI | undefined {
  // Distances are in pixels, so both axes count as they are seen, whatever their scales.
  const measure = (a: POI, b: POI) => getDistance(projection.map_pt(a), projection.map_pt(b));
  let nearest: POI | undefined;
  let least = Number.POSITIVE_INFINITY;
  for (const poi of points) {
    const distance = measure(poi, old);
    // Written with a negation so that a distance that is NaN is refused too. Of two points equally
    // near, the first stays.
    if (poi.type !== old.type || !(distance < least)) continue;
    nearest = poi;
    least = distance;
  }
  // With 20 pixels a unit, let an old zero at 1.4 vanish while one at 1.8 remains. The nearest is
  // 8 pixels away, but a former peer was 0 pixels from it, so it is that peer and no successor.
  // Had the zero itself moved from 1.2 to 1.4, no peer would be closer than its 4 pixels.
  const wasAnother = peers.some(
    (peer) => nearest && peer.type === old.type && measure(peer, nearest) < least,
  );
  return wasAnother ? undefined : nearest;
}

function compareIds(a: string, b: string): number {
  // The trace comes after all numbers, for which `Number` would give no usable order. The other
  // ids are compared as numbers, so 9 comes before 10.
  if (a === TRACE_ID || b === TRACE_ID) return a === TRACE_ID ? 1 : -1;
  return Number(a) - Number(b);
}
