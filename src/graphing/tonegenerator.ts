/**
 * Plays the graph of a statement as sound: one point as a short tone, or a whole branch as a sweep.
 *
 * All samples are computed before a sound starts. The browser then only plays the buffer, and the
 * time of its audio clock tells where a sweep has come to.
 */
import type { ViewportState } from '#core/graphing-calc/json/state';
import type { SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import { notify } from '#crash_reporter';
import { cancelAnimationFrame, requestAnimationFrame } from '#lib/animation-frame';
import type { AudioTracePoint } from './audiographnavigator/trace-points';
import type { GraphSketch } from './graphsketch';
import poiSound from './poi.mp3';
import {
  fillPoint,
  fillSweep,
  getDuration,
  makeSweep,
  POINT_DURATION,
} from './tonegenerator/sweep';
import { computePan, getAxisRanges, mixIn, type Stereo } from './tonegenerator/voice';

type Branches = Pick<GraphSketch, 'branches'>;

type PlayedPoint = Pick<AudioTracePoint, 'x' | 'y' | 'graphMode' | 'intersects'>;

interface Options {
  /** A sweep has come to this value of the independent variable. */
  audioPointMove(branch: number, independent: number): void;
  /** Playback has ended, or something was told to stop. */
  animationFinished(): void;
}

const playableModes: readonly GraphMode[] = [
  GraphMode.X,
  GraphMode.Y,
  GraphMode.XYPOINT,
  GraphMode.XYPOINT_MOVABLE,
];

export function canPlayBranch({ graphMode, segments }: SketchBranch): boolean {
  return playableModes.includes(graphMode) && segments !== undefined && segments.length > 0;
}

export function canPlaySketch({ branches }: Branches): boolean {
  return branches.some(canPlayBranch);
}

/** 0 when there is none. */
export function getFirstPlayableBranchIndex({ branches }: Branches): number {
  return Math.max(0, branches.findIndex(canPlayBranch));
}

/** The number by which users know a playable branch, from 1. */
export function getReportedBranch({ branches }: Branches, index: number): number {
  return branches.slice(0, index + 1).filter(canPlayBranch).length;
}

export default class ToneGenerator {
  /** The time of a sweep over the whole view, in tenths of a second. Holds from the next branch on. */
  audioSpeed = 50;
  /** From 0 to 1. */
  audioVolume = 0.5;
  playbackSupported = false;
  gainMaster?: GainNode;
  bufferSource?: AudioBufferSourceNode;
  playTimeout?: number;
  /** The sound that marks intersections, once it is decoded. */
  poiBuffer?: AudioBuffer;
  private _context?: AudioContext;

  constructor(private readonly _options: Options) {}

  /** Wakes the sound. Browsers allow that only in answer to a key or a tap. */
  resume() {
    this._context ??= this._makeContext();
    const context = this._context;
    if (!context) return;
    // Also when it seems to run: it may just be falling asleep.
    context.resume().catch(notify);
    if (!this.poiBuffer) this._loadPOI(context);
  }

  suspend() {
    if (!this._context) return;
    this.stop();
    this._context.suspend().catch(notify);
  }

  stop() {
    this._cancelFrame();
    this.bufferSource?.stop();
    this.bufferSource?.disconnect();
    this.bufferSource = undefined;
    this._options.animationFinished();
  }

  isAnimating(): boolean {
    return this.playTimeout !== undefined;
  }

  getAudioVolume(): number {
    return this.audioVolume;
  }

  setAudioVolume(volume: number) {
    this.audioVolume = volume;
    if (this.gainMaster) this.gainMaster.gain.value = volume;
  }

  playPoint({ x, y, graphMode, intersects }: PlayedPoint, view: ViewportState) {
    const context = this._context;
    if (!context || !playableModes.includes(graphMode)) return;
    const { sampleRate } = context;
    const buffer = context.createBuffer(2, Math.floor(POINT_DURATION * sampleRate), sampleRate);
    const channels = getChannels(buffer);
    const [independent, dependent] = graphMode === GraphMode.X ? [y, x] : [x, y];
    const ranges = getAxisRanges(view, graphMode);
    fillPoint(channels, independent, dependent, ranges, sampleRate);
    if (this.poiBuffer && intersects !== undefined) {
      mixIn(channels, this.poiBuffer.getChannelData(0), 0, computePan(independent, ranges));
    }
    this._connectBuffer(context, buffer);
  }

  /** Plays the branches one after the other. */
  playSketch({ branches }: Branches, view: ViewportState) {
    if (branches.length === 0) return;
    const playFrom = (start: number) => {
      const index = branches.findIndex((branch, at) => at >= start && canPlayBranch(branch));
      if (index < 0) this.stop();
      else this._playBranch(branches[index], index, view, () => playFrom(index + 1));
    };
    playFrom(0);
  }

  playBranchByIndex({ branches }: Branches, index: number, view: ViewportState) {
    const branch = branches[index];
    if (branch && canPlayBranch(branch)) this._playBranch(branch, index, view, () => this.stop());
  }

  private _playBranch(
    branch: SketchBranch,
    index: number,
    view: ViewportState,
    onDone: () => void,
  ) {
    const context = this._context;
    if (!context) return;
    const { sampleRate } = context;
    const seconds = this.audioSpeed / 10;
    const sweep = makeSweep(branch, view, seconds);
    const duration = sweep ? getDuration(sweep, seconds) : 0;
    const frames = Math.floor(sampleRate * duration);
    if (!sweep || frames < 2) {
      this._requestFrame(onDone);
      return;
    }
    const buffer = context.createBuffer(2, frames, sampleRate);
    fillSweep(getChannels(buffer), sweep, sampleRate, this.poiBuffer?.getChannelData(0));
    this._connectBuffer(context, buffer);

    const getElapsed = startClock(context);
    const { start, end } = sweep;
    const animate = () => {
      const elapsed = getElapsed();
      this._options.audioPointMove(index, start + ((end - start) * elapsed) / duration);
      // The request of the last frame stays on record: the sketch may have more branches.
      if (elapsed < duration) this._requestFrame(animate);
      else onDone();
    };
    animate();
  }

  /** Sounds that play already go on. */
  private _connectBuffer(context: AudioContext, buffer: AudioBuffer) {
    this.gainMaster = context.createGain();
    this.gainMaster.gain.value = this.audioVolume;
    this.gainMaster.connect(context.destination);
    this.bufferSource = context.createBufferSource();
    this.bufferSource.buffer = buffer;
    this.bufferSource.connect(this.gainMaster);
    this.bufferSource.start();
  }

  private _requestFrame(callback: () => void) {
    this._cancelFrame();
    this.playTimeout = requestAnimationFrame(callback);
  }

  private _cancelFrame() {
    if (this.playTimeout !== undefined) cancelAnimationFrame(this.playTimeout);
    this.playTimeout = undefined;
  }

  private _makeContext(): AudioContext | undefined {
    this.playbackSupported = false;
    try {
      const context = new AudioContext();
      this.playbackSupported = true;
      return context;
    } catch (error) {
      notify(error);
      return undefined;
    }
  }

  /** Without the sound, intersections are not marked; the next `resume` tries again. */
  private _loadPOI(context: AudioContext) {
    // The decoder takes the bytes away.
    context.decodeAudioData(poiSound.slice().buffer as ArrayBuffer).then((buffer) => {
      this.poiBuffer = buffer;
    }, notify);
  }
}

/**
 * Counts seconds by the clock of the sound. Without a sound device some browsers never start it:
 * after half a second the page's own clock takes over.
 */
function startClock(context: AudioContext): () => number {
  const startTime = context.currentTime;
  const startedAt = performance.now();
  return () => {
    const heard = context.currentTime - startTime;
    const waited = (performance.now() - startedAt) / 1000;
    return heard === 0 && waited > 0.5 ? waited : heard;
  };
}

function getChannels(buffer: AudioBuffer): Stereo {
  return { left: buffer.getChannelData(0), right: buffer.getChannelData(1) };
}
