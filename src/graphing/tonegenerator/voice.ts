/**
 * The voice that sings a curve, sample by sample.
 *
 * The place on the independent axis is heard from left to right, the dependent value as the pitch:
 * one octave from one border of the view to the other. A second voice an octave up tells the half
 * where the independent variable is not negative, a soft noise tells negative values, and noise
 * alone says that there is nothing to see.
 */
import type { ViewportState } from '#core/graphing-calc/json/state';
import { GraphMode } from '#core/types/graphmode';

/** The visible part of both axes. */
export interface AxisRanges {
  independentMin: number;
  independentMax: number;
  dependentMin: number;
  dependentMax: number;
}

export interface Stereo {
  left: Float32Array;
  right: Float32Array;
}

/** What one sample hands on to the next. */
export interface VoiceState {
  amplitude: number;
  /** In cycles of the lower voice, between -0.5 and 0.5. */
  phase: number;
  noiseVal: number;
  lowerOctaveGain: number;
  upperOctaveGain: number;
}

/** In Hz, at the lower end of the dependent axis. */
const LOWEST_PITCH = 330;
const LOWER_GAIN = 0.5;
const UPPER_GAIN = 0.15;
/** The time in which a gain comes most of the way to its target, in seconds. */
const SMOOTHING = 0.0015;
const FADE_OUT = 4 * SMOOTHING;
/** Gains fade for ever. Numbers too small to be heard would slow the processor down. */
const SILENCE = 1e-9;
/** Brings the peak of the wave to 1. */
const WAVE_SCALE = 0.8782;

export function getAxisRanges(
  { xmin, xmax, ymin, ymax }: ViewportState,
  mode: GraphMode,
): AxisRanges {
  switch (mode) {
    case GraphMode.Y:
    case GraphMode.XYPOINT:
    case GraphMode.XYPOINT_MOVABLE:
      return {
        independentMin: xmin,
        independentMax: xmax,
        dependentMin: ymin,
        dependentMax: ymax,
      };
    case GraphMode.X:
      return {
        independentMin: ymin,
        independentMax: ymax,
        dependentMin: xmin,
        dependentMax: xmax,
      };
    default:
      throw new Error(`Unexpected graph mode. Received ${mode}`);
  }
}

export function makeVoice(): VoiceState {
  return { amplitude: 0, phase: 0, noiseVal: 0, lowerOctaveGain: 0, upperOctaveGain: 0 };
}

/**
 * Sings the next sample into `amplitude`. The value is NaN where there is none; `timeLeft` are the
 * seconds until the present stretch of the curve ends.
 */
export function sing(
  voice: VoiceState,
  independent: number,
  dependent: number,
  { dependentMin, dependentMax }: AxisRanges,
  sampleRate: number,
  timeLeft: number,
) {
  let amplitude = 0;
  let lowerTarget = 0;
  let upperTarget = 0;
  if (dependent >= dependentMin && dependent <= dependentMax) {
    const height = (dependent - dependentMin) / (dependentMax - dependentMin);
    const phase = voice.phase + (LOWEST_PITCH * Math.exp(height * Math.LN2)) / sampleRate;
    // Whole cycles change nothing, and small angles are quicker to compute.
    voice.phase = phase >= 0.5 ? phase - 1 : phase;
    if (timeLeft >= FADE_OUT) {
      lowerTarget = LOWER_GAIN;
      if (independent >= 0) upperTarget = UPPER_GAIN;
    }
    if (dependent < 0) amplitude = 0.1 * stepNoise(voice);
  } else {
    amplitude = 0.04 * stepNoise(voice);
  }
  const upper = approach(voice.upperOctaveGain, upperTarget, sampleRate);
  const lower = approach(voice.lowerOctaveGain, lowerTarget, sampleRate);
  voice.upperOctaveGain = upper;
  voice.lowerOctaveGain = lower;
  if (lower > 0 || upper > 0) {
    const angle = 2 * Math.PI * voice.phase;
    const sine = Math.sin(angle);
    const cosine = Math.cos(angle);
    amplitude += lower * wave(sine, cosine);
    // An octave up is twice the angle.
    if (upper > 0) amplitude += upper * wave(2 * sine * cosine, 1 - 2 * sine * sine);
  }
  voice.amplitude = amplitude;
}

/** The angle whose cosine and sine are the gains of the left and the right channel. */
export function computePan(
  independent: number,
  { independentMin, independentMax }: AxisRanges,
): number {
  const place = Math.abs((independent - independentMin) / (independentMax - independentMin));
  return ((Number.isFinite(place) ? Math.min(place, 1) : 0.5) * Math.PI) / 2;
}

/** Adds a recorded sound from a frame on, which may lie before the start. */
export function mixIn({ left, right }: Stereo, sound: Float32Array, frame: number, pan: number) {
  const [leftGain, rightGain] = [Math.cos(pan), Math.sin(pan)];
  const end = Math.min(sound.length, left.length - frame);
  for (let i = Math.max(0, -frame); i < end; i++) {
    left[frame + i] += sound[i] * leftGain;
    right[frame + i] += sound[i] * rightGain;
  }
}

/** A fundamental with its second and third harmonics, from the sine and cosine of its angle. */
function wave(sine: number, cosine: number): number {
  const second = 2 * sine * cosine;
  const third = sine * (1 - 2 * sine * sine) + cosine * second;
  return WAVE_SCALE * (sine + 0.25 * (second + third));
}

function stepNoise(voice: VoiceState): number {
  voice.noiseVal = (voice.noiseVal + 0.2 * (2 * Math.random() - 1)) / 1.02;
  return voice.noiseVal;
}

function approach(gain: number, target: number, sampleRate: number): number {
  const next = gain + (target - gain) / (sampleRate * SMOOTHING);
  return next > SILENCE ? next : 0;
}
