/**
 * Where further parts join the graph paper: its labels, the audio trace and the structure of vector
 * pictures. Each stands here with what the graph paper asks of it.
 */
import type { Rect } from '#core/math/recttransformation';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import type { ExpressionModel } from '#graphing-calc/models/expression';
import { Class } from '#lmrview';
import type { DrawingContext } from './drawing-context';
import type { Grapher } from './grapher';
import type { GraphSketch } from './graphsketch';
import type { PaperController } from './paper-controller';
import type { POI } from './poi';
import type { Point, Projection } from './projection';
import type { TraceInfo } from './trace-info';

interface LayerProps {
  grapher: () => Grapher;
}

/** What a press on a label does: edit it, or drag the hidden point that it belongs to. */
export type InteractiveLabel =
  | { type: 'editable'; model: ExpressionModel }
  | { type: 'draggable'; label: { model: ExpressionModel; x: number; y: number } };

/** The texts that float beside points: which of them show, but not yet how. */
export class POILabelsLayer extends Class<LayerProps> {
  private _openedIds!: Set<number>;
  private _hovered?: POI;
  private _traceInfo?: TraceInfo;

  override init() {
    this._openedIds = new Set();
  }

  template() {
    return <div class="lmr-graph-outer" />;
  }

  redraw(
    _projection: Projection,
    _ink: CanvasRenderingContext2D,
    _size: { width: number; height: number },
    _obstacles: Rect[],
  ) {}

  /** The next placement may choose new sides. */
  markLabelsDirty() {}

  openPOI({ id }: POI) {
    this._openedIds.add(id);
  }

  closePOI({ id }: POI) {
    this._openedIds.delete(id);
  }

  isOpenPOI({ id }: POI): boolean {
    return this._openedIds.has(id);
  }

  clearOpenedPOI() {
    this._openedIds.clear();
  }

  setHoveredPOI(poi: POI | undefined) {
    this._hovered = poi;
  }

  getHoveredPOI(): POI | undefined {
    return this._hovered;
  }

  getInteractiveLabelUnderPoint(_screenPt: Point): InteractiveLabel | undefined {
    return undefined;
  }

  getTraceInfo(): TraceInfo | undefined {
    return this._traceInfo;
  }

  setTraceInfo(info: TraceInfo | undefined) {
    this._traceInfo = info;
  }

  isTracing(): boolean {
    return this._traceInfo !== undefined;
  }
}

/** How fast a curve can be played. */
export const audioSpeedOptions = ['1/4 x', '1/2 x', '1 x', '2 x', '4 x'].map((displayedSpeed) => ({
  displayedSpeed,
}));

/** Plays curves as tones. The calculator's commands reach it here, too. */
export class AudioGraph {
  audioTraceActive = false;
  agNavigator = {
    canTrace: (_item: ItemModel): boolean => false,
    getFirstTraceableSketch: (_options: {
      selectAssociatedExpression: boolean;
    }): GraphSketch | undefined => undefined,
    prevCurve() {},
    nextCurve() {},
    canMoveToPrevPoint: () => false,
    canMoveToNextPoint: () => false,
    canMoveToPrevPOI: () => false,
    canMoveToNextPOI: () => false,
    canMoveToPrevCurve: () => false,
    canMoveToNextCurve: () => false,
  };
  tonegen = {
    /** From 0 to 1. */
    getAudioVolume: () => 0.5,
  };

  constructor(
    readonly controller: PaperController,
    readonly grapher: Grapher,
  ) {}

  remove() {}
  /** The graphs may have changed. */
  recomputePoints() {}

  /** Says where the point is, or only one of its properties. */
  queueCoordinates(_point: POI | Point, _property?: string, _speakNow?: boolean) {}

  /** How an item is called aloud. */
  getExpressionAriaLabel(_id: string): string {
    return '';
  }

  getAudioTraceActive(): boolean {
    return this.audioTraceActive;
  }

  canAudioTraceCurrentExp(): boolean {
    return false;
  }

  getIsTracing(): boolean {
    return false;
  }

  /** One of `audioSpeedOptions`. */
  getAudioSpeedIndex(): number {
    return 2;
  }

  checkIfSelectedItemChanged(_id: string | undefined) {}
  handleKeydown(_event: JQuery.TriggeredEvent) {}
  enterAudioTrace(_options?: { fromKeypad?: boolean }) {}
  exitAudioTrace(_message?: string) {}
  hearGraph() {}
  stopGraph() {}
  adjustVolume(_direction: 'down' | 'up') {}
  speedDown() {}
  speedUp() {}
  /** From 0 to 4. */
  adjustPlaybackSpeed(_speed: number) {}
  reportAndMoveToPrevPoint() {}
  reportAndMoveToNextPoint() {}
  reportAndMoveToPrevPOI() {}
  reportAndMoveToNextPOI() {}
  describePoint() {}
  describeCurve() {}
}

/** Whether a branch of the sketch can be played. */
export function canPlaySketch(_sketch: GraphSketch): boolean {
  return false;
}

/** The spoken form of a label that may hold math. */
export function getMathspeakFromText(label: string): string {
  return label;
}

/** Named groups of vector pictures. */
export const SvgGroups = {
  save(_ctx: DrawingContext, _name: string) {},
  setTitle(_ctx: DrawingContext, _title: string) {},
  restore(_ctx: DrawingContext) {},
};

/** Class names in vector pictures: what is drawn between `save` and `restore` carries the name. */
export const SvgClasses = {
  save(_ctx: DrawingContext, _name: string) {},
  restore(_ctx: DrawingContext) {},
};
