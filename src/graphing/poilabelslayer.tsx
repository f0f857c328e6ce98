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
import { LabelContentView } from './poilabelslayer/label-content';
import {
  type LabelContent,
  type LabelKind,
  type RenderedLabel,
  renderLabel,
  TRACE_ID,
} from './poilabelslayer/rendered-label';
import type { Point, Projection } from './projection';
import * as SvgGroups from './svg-groups';
import type { TraceInfo } from './trace-info';

/** What a press on a label does: edit it, or drag the hidden point that it belongs to. */
export type InteractiveLabel =
  | { type: 'editable'; model: Expression.ExpressionModel }
  | { type: 'draggable'; label: Point & { model: Expression.ExpressionModel } };

export class POILabelsLayer extends Class<{ grapher: () => Grapher }> {
  grapher!: Grapher;
  /** By id: those of the points, and one for the trace. */
  cachedLabelDict!: Map<string, RenderedLabel>;
  cachedLabelOrder!: string[];
  /** The points whose labels the user opened, with the ids of their sketches. */
  openedPOI2Sketch!: Map<number, string>;
  hoveredPOI?: POI;
  traceInfo?: TraceInfo;
  labelsDirty!: boolean;
  takingScreenshot!: boolean;
  private _rootNode!: HTMLElement;

  override init() {
    this.grapher = this.props.grapher();
    this.cachedLabelDict = new Map();
    this.cachedLabelOrder = [];
    this.openedPOI2Sketch = new Map();
    this.labelsDirty = false;
    this.takingScreenshot = false;
  }

  template() {
    return (
      <For each={() => this.cachedLabelOrder}>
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

  private _getShownContent({ classes, content, sketchId }: RenderedLabel): LabelContent {
    const mode = this.grapher.controller.getItemEditableLabelMode(sketchId);
    const isField = classes['lmr-editable-label'] && (mode === 'MATH' || mode === 'TEXT');
    return isField ? { is_hole: false, type: mode, text: '' } : content;
  }

  /** The labels avoid the ink: what is drawn so far, on a canvas that can be read. */
  redraw(frame: Frame, ink: CanvasRenderingContext2D) {
    this.cachedLabelDict = this._computeLabels(frame.projection);
    this.cachedLabelOrder = [...this.cachedLabelDict.keys()].sort(compareIds);
    this.update();
    this.positionLabels(frame, ink);
  }

  /** Draws the labels into a picture, with sides chosen for its canvas. */
  drawForScreenshot(frame: Frame, ink: CanvasRenderingContext2D) {
    this.takingScreenshot = true;
    try {
      this.redraw(frame, ink);
      this.copyToCtx(frame.ctx);
    } finally {
      this.takingScreenshot = false;
    }
  }

  copyToCtx(ctx: Frame['ctx']) {
    const origin = this._rootNode.getBoundingClientRect();
    SvgGroups.save(ctx, 'labels');
    for (const id of this.cachedLabelOrder) {
      const { labelDOM, screenX, screenY, rotation, styles, hasOutline } =
        this.cachedLabelDict.get(id)!;
      if (!labelDOM) continue;
      const commands = computeDrawingCommandsForDOMLabel(labelDOM, {
        pointCenterX: screenX + origin.left,
        pointCenterY: screenY + origin.top,
        hasOutline,
      });
      ctx.save();
      ctx.globalAlpha = Number(styles.opacity);
      ctx.translate(screenX, screenY);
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

  isOpenInteractiveLabel(poi: POI): boolean {
    return poi.hasInteractiveLabel() && this.isOpenPOI(poi);
  }

  isHiddenInteractiveLabel(poi: POI): boolean {
    return poi.hasInteractiveLabel() && !this.isOpenPOI(poi) && poi !== this.hoveredPOI;
  }

  setHoveredPOI(poi: POI | undefined) {
    this.hoveredPOI = poi;
  }

  getHoveredPOI(): POI | undefined {
    return this.hoveredPOI;
  }

  getHoveredInteractiveLabel(): POI | undefined {
    return this.hoveredPOI?.hasInteractiveLabel() ? this.hoveredPOI : undefined;
  }

  setTraceInfo(info: TraceInfo | undefined) {
    this.traceInfo = info;
  }

  getTraceInfo(): TraceInfo | undefined {
    return this.traceInfo;
  }

  isTracing(): boolean {
    return this.traceInfo !== undefined;
  }

  getInteractiveLabelUnderPoint({ x, y }: Point): InteractiveLabel | undefined {
    let draggable: InteractiveLabel | undefined;
    for (const id of this.cachedLabelOrder) {
      const label = this.cachedLabelDict.get(id)!;
      const { left = 0, top = 0, width = 0, height = 0 } = label;
      const fromLeft = x - label.screenX - left;
      const fromTop = y - label.screenY - top;
      const isInside = 0 < fromLeft && fromLeft < width && 0 < fromTop && fromTop < height;
      const model = isInside ? this.grapher.controller.getItemModel(label.sketchId) : undefined;
      if (model?.type !== 'expression') continue;
      if (Expression.hasEditableLabel(model)) return { type: 'editable', model };
      if (!draggable && Expression.isDraggableAndHidden(model)) {
        draggable = { type: 'draggable', label: { model, x: label.x, y: label.y } };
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
    this._followHoveredPOI();
    for (const sketch of grapher.graphSketches.values()) {
      if (sketch.visible) for (const poi of sketch.labels) add(poi, 'opened');
    }
    for (const [id, sketchId] of this.openedPOI2Sketch) {
      const sketch = grapher.getGraphSketch(sketchId);
      const poi = sketch?.visible ? sketch.getPOIById(id) : undefined;
      if (poi) add(poi, 'opened');
      else this.openedPOI2Sketch.delete(id);
    }
    const { hoveredPOI } = this;
    if (hoveredPOI && !this.isOpenPOI(hoveredPOI)) add(hoveredPOI, 'hovered');
    if (traceInfo?.pt) {
      const { branch, sketch } = traceInfo.branchInfo;
      const { x, y } = traceInfo.pt;
      add(new POI(x, y, POIType.TRACE, sketch, branch, 0), 'trace');
    }
    return labels;
  }

  /** The graph may have changed under a pointer that rests. */
  private _followHoveredPOI() {
    const { grapher, hoveredPOI } = this;
    const sketch = hoveredPOI?.sketch && grapher.getGraphSketch(hoveredPOI.sketch.id);
    this.hoveredPOI = sketch?.visible
      ? (sketch.getPOIById(hoveredPOI!.id) ?? hoveredPOI)
      : undefined;
    if (this.takingScreenshot) return;
    const poi = this.hoveredPOI;
    const state = poi && (this.isOpenPOI(poi) ? 'opened' : 'closed');
    grapher.setLayerClass('hoveredPOI', state && `lmr-mouse-over-${state}-poi`);
    const canOpen = poi?.hasInteractiveLabel() && !poi.isBareLabel();
    grapher.setLayerClass('interactiveLabel', canOpen ? 'lmr-mouse-over-opened-poi' : undefined);
  }

  private _computeLabel(
    poi: POI,
    projection: Projection,
    kind: LabelKind,
    previous: ReadonlyMap<string, RenderedLabel>,
  ): RenderedLabel | undefined {
    const { takingScreenshot } = this;
    const { x, y } = projection.map_pt(poi);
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
      previous: previous.get(kind === 'trace' ? TRACE_ID : String(poi.id)),
    });
  }

  private positionLabels({ projection, obstacles }: Frame, ink: CanvasRenderingContext2D) {
    const keepOrientation = !this.labelsDirty;
    this.labelsDirty = false;
    const getEnv = buildStaticEnvGetter(ink, projection.screen, obstacles);
    const labels: RenderedLabel[] = [];
    const candidates = this.cachedLabelOrder.flatMap((id) => {
      const label = this.cachedLabelDict.get(id)!;
      const { clientWidth: width = 0, clientHeight: height = 0 } = label.labelDOM ?? {};
      if (width === 0 || height === 0) return [];
      labels.push(label);
      const request = {
        ...{ pt_x: label.screenX, pt_y: label.screenY, pt_radius: label.pointRadius },
        ...{ rotation: label.rotation, nakedLabel: label.isNakedLabel, width, height },
        ...{ keepOrientation, priorOrientation: label.orientation },
        enforceOrientation: label.forcedOrientation,
      };
      return [generateCandidatesForPoint(getEnv, request)];
    });
    for (const [index, box] of computePositions(candidates).entries()) {
      const label = labels[index];
      label.orientation = box.orientation;
      label.left = box.left - box.pt_x;
      label.top = box.top - box.pt_y;
      label.width = box.width;
      label.height = box.height;
      const element = label.labelDOM!;
      element.style.transform = box.transform!;
      if (element.classList.contains('lmr-enable-transition')) continue;
      // The first place is taken at once; from there the label glides.
      setTimeout(() => element.classList.add('lmr-enable-transition'), 1);
    }
  }
}

/** The trace comes last, over all others. */
function compareIds(a: string, b: string): number {
  if (a === TRACE_ID || b === TRACE_ID) return a === TRACE_ID ? 1 : -1;
  return Number(a) - Number(b);
}
