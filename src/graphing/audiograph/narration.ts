/** What the audio trace says of points, curves and expressions. */
import { getColorName } from '#core/lib/color-helpers';
import { coordinate } from '#core/lib/label';
import type { PackedVars } from '#core/lib/worker-i18n';
import { POIType } from '#core/math/poi-type';
import { GraphMode } from '#core/types/graphmode';
import type { ExpressionModel } from '#graphing-calc/models/expression';
import { alert, clear, queue } from '#lib/aria';
import { getMathspeakFromText } from '#lib/mathspeak';
import AudioGraphNavigator, { type FocusedCell } from '../audiographnavigator';
import type { AudioTracePoint } from '../audiographnavigator/trace-points';
import type { Grapher } from '../grapher';
import type { PaperController } from '../paper-controller';
import type { Point } from '../projection';
import { getReportedBranch } from '../tonegenerator';

export type PointProperty = 'x' | 'y' | 'type' | 'branch';

/** A point of the trace, one that was opened on the graph paper, or a bare place. */
type SpokenPoint = Point & Partial<AudioTracePoint>;

/** Ends of message ids. */
const typeNames = new Map<POIType, string>([
  [POIType.INTERSECTION, 'intersection'],
  [POIType.ZERO, 'root'],
  [POIType.INTERCEPT, 'intercept'],
  [POIType.EXTREMUM, 'extremum'],
  [POIType.DEFINITION, 'definition'],
  [POIType.TRACE, 'trace'],
  [POIType.LABEL, 'label'],
]);

/** For one and for several points, in the order in which they are spoken. */
const countNames = [
  [POIType.ZERO, 'one-root', 'multiple-roots'],
  [POIType.INTERCEPT, 'one-intercept', 'multiple-intercepts'],
  [POIType.EXTREMUM, 'one-extremum', 'multiple-extrema'],
  [POIType.INTERSECTION, 'one-intersection', 'multiple-intersections'],
  [POIType.LABEL, 'one-label', 'multiple-labels'],
] as const;

export abstract class Narration {
  /** The number of the branch spoken last. */
  lastSpokenBranch = 1;
  focusedCell?: FocusedCell;
  /** The expressions whose sliders the mode has paused. */
  sliderArray: ExpressionModel[] = [];
  readonly agNavigator: AudioGraphNavigator;

  constructor(
    readonly controller: PaperController,
    readonly grapher: Grapher,
  ) {
    this.agNavigator = new AudioGraphNavigator(controller, this, grapher);
  }

  abstract enterAudioTrace(options?: { fromKeypad?: boolean }): void;

  /** A message of the audio trace. */
  say(name: string, variables?: PackedVars): string {
    return this.controller.s(`graphing-calculator-narration-audio-trace-${name}`, variables);
  }

  /** Says where the point is, or only one of its properties. */
  queueCoordinates(point: SpokenPoint | undefined, property?: PointProperty, speakNow = false) {
    if (!point) return;
    this._queueBranch(point, property);
    if (property === undefined && 'type' in point) {
      queue(this.say('property-type-before-coordinates', { type: this.describePOI(point) }));
    } else if (property === 'type') {
      queue(this.describePOI(point));
    }
    const { viewport } = this.grapher.getProjection();
    const write = (value: number, range: number) => {
      // Data have values of their own; places on curves are as exact as the paper.
      const isData = point.graphMode === GraphMode.XYPOINT;
      const own = isData && value !== 0 ? Math.abs(value) / 100 : range;
      return coordinate(value, Math.min(own, range)).ariaString;
    };
    if (property === undefined || property === 'x') {
      queue(this.say('property-x', { x: write(point.x, viewport.width) }));
    }
    if (property === undefined || property === 'y') {
      queue(this.say('property-y', { y: write(point.y, viewport.height) }));
    }
    if (speakNow) alert();
  }

  /** With all its types, where several points of interest lie at one place. */
  describePOI({ type, typeChain = [type!], intersects }: SpokenPoint): string {
    const curves = intersects === undefined ? '' : this.getExpressionAriaLabel(intersects);
    const names = typeChain.map((it) =>
      it === POIType.INTERSECTION && curves
        ? this.say('point-type-intersection-with-curves', { curves })
        : this.say(`point-type-${typeNames.get(it) ?? 'not-a-poi'}`),
    );
    return names.join(', ');
  }

  /** How an item is called aloud; empty for an id that names none. */
  getExpressionAriaLabel(id: string): string {
    const { controller, focusedCell } = this;
    const item = controller.getItemModel(id);
    if (!item) return '';
    if (item.type === 'expression' && item.label) return getMathspeakFromText(item.label);
    if (controller.isItemSecret(id)) {
      return this.say('secret-expression', { index: item.secretIndex });
    }
    const index = item.displayIndex;
    if (item.type === 'table' && focusedCell) {
      const column = focusedCell.location.column + 1;
      return this.say('expression-with-column', { index, column });
    }
    return controller.s('shared-calculator-narration-expression-index', { index });
  }

  describeCurve() {
    clear();
    const sketch = this.agNavigator.getCurrentSketch();
    if (!sketch) {
      alert(this.say('description-unavailable'));
      return;
    }
    const color = getColorName(this.controller, String(sketch.color));
    queue(this.say('description-color', { color }));
    const branches = getReportedBranch(sketch, sketch.branches.length - 1);
    if (branches > 1) queue(this.say('description-branch-count', { branches }));
    const types = sketch.getPOI().map((poi) => poi.type);
    for (const [type, one, several] of countNames) {
      const count = types.filter((it) => it === type).length;
      if (count === 1) queue(this.say(`description-${one}`));
      else if (count > 1) queue(this.say(`description-${several}`, { count }));
    }
    alert();
  }

  reportColor() {
    clear();
    const sketch = this.agNavigator.getCurrentSketch();
    const unknown = 'graphing-calculator-narration-color-unknown';
    alert(
      sketch ? getColorName(this.controller, String(sketch.color)) : this.controller.s(unknown),
    );
  }

  reportPOICount() {
    clear();
    const x = this.agNavigator.getCurrentSketch()?.getPOI().length ?? 0;
    alert(this.say('poi-count', { x }));
  }

  /** Says how many sliders were paused; that there were none only when asked. */
  queueAnimatingPoints(announceNone: boolean) {
    const sliders = this.sliderArray.length;
    if (sliders === 1) queue(this.say('one-slider-paused'));
    else if (sliders > 1) queue(this.say('multiple-sliders-paused', { sliders }));
    else if (announceNone) queue(this.say('no-sliders-paused'));
  }

  /** The trace says when it crosses into another branch. */
  private _queueBranch(point: SpokenPoint, property: PointProperty | undefined) {
    if (point.branch === undefined) return;
    const branch = point.reportedBranch;
    const hasBranches = (this.agNavigator.getCurrentSketch()?.branches.length ?? 0) > 1;
    const isNew = hasBranches && this.lastSpokenBranch !== branch;
    if (branch !== undefined && (property === 'branch' || isNew)) {
      queue(this.say('property-branch-number', { branch }));
    }
    this.lastSpokenBranch = branch || point.branch + 1;
  }
}
