/** Where the audio trace joins the graph paper, with what the graph paper asks of it. */
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import type { Grapher } from './grapher';
import type { GraphSketch } from './graphsketch';
import type { PaperController } from './paper-controller';
import type { POI } from './poi';
import type { Point } from './projection';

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
