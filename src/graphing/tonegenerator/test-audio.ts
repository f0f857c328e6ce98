/** For tests: an audio output that keeps what it is given to play, with a clock that tests set. */
import { vi } from 'vitest';

interface Sound {
  left: Float32Array;
  right: Float32Array;
  gain: { value: number };
  isPlaying: boolean;
}

export class FakeAudio {
  /** In seconds. */
  currentTime = 0;
  sampleRate = 48_000;
  isAsleep = false;
  destination = {};
  sounds: Sound[] = [];
  /** The recorded sound that marks intersections. */
  poiSound = Float32Array.of(1, 1, 1);
  contexts = 0;

  /** The page's audio output is this one from now on. */
  install() {
    const make = () => {
      this.contexts++;
      return this;
    };
    vi.stubGlobal(
      'AudioContext',
      class {
        constructor() {
          // biome-ignore lint/correctness/noConstructorReturn: every context is this one.
          return make();
        }
      },
    );
  }

  async resume() {
    this.isAsleep = false;
  }

  async suspend() {
    this.isAsleep = true;
  }

  async decodeAudioData() {
    return { getChannelData: () => this.poiSound };
  }

  createBuffer(_channels: number, frames: number) {
    const channels = [new Float32Array(frames), new Float32Array(frames)];
    return { getChannelData: (index: number) => channels[index] };
  }

  createGain() {
    return { gain: { value: 1 }, connect() {} };
  }

  createBufferSource() {
    const { sounds } = this;
    let sound: Sound | undefined;
    let output: { gain: { value: number } };
    return {
      buffer: undefined as ReturnType<FakeAudio['createBuffer']> | undefined,
      connect(gain: typeof output) {
        output = gain;
      },
      start() {
        const [left, right] = [0, 1].map((index) => this.buffer!.getChannelData(index));
        sound = { left, right, gain: output.gain, isPlaying: true };
        sounds.push(sound);
      },
      stop() {
        sound!.isPlaying = false;
      },
      disconnect() {},
    };
  }
}
