/**
 * Makes the identities of new graphs. The page draws them from one keystream (ARC4) on a seed of
 * the server, so that two pages never name the same graph.
 */

// Letters stand twice: once for each case that they are turned down from.
const letters = 'abcdefghijklmnopqrstuvwxyz';
const alphabet = `${letters}${letters}0123456789`;
const BYTE = 256;

let factory: RandomHashFactory | undefined;

export function init(seed: string | undefined): void {
  factory = new RandomHashFactory(seed);
}

/** Ten letters and digits. */
export function next(): string {
  return getFactory().next();
}

/** 32 hexadecimal digits. */
export function nextSeed(): string {
  return getFactory().nextSeed();
}

function getFactory(): RandomHashFactory {
  if (!factory) throw new Error('Random Hash Factory not initialized');
  return factory;
}

export class RandomHashFactory {
  arc4: ARC4;

  constructor(seed: string | undefined) {
    if (!seed || seed.length < 32) {
      throw new Error(
        `You must supply a seed to RandomHashFactory. It should have at least 128 bits of entropy, but was ${seed}`,
      );
    }
    this.arc4 = new ARC4(foldIntoKey(seed));
    // The first bytes of the stream tell something about its key.
    for (let i = 0; i < BYTE; i++) this.arc4.nextByte();
  }

  next(): string {
    let hash = '';
    while (hash.length < 10) hash += alphabet[this.arc4.nextByte() >> 2] ?? '';
    return hash;
  }

  nextSeed(): string {
    const bytes = Array.from({ length: 16 }, () => this.arc4.nextByte());
    return bytes.map((byte) => byte.toString(16).padStart(2, '0')).join('');
  }
}

class ARC4 {
  private _state = Uint8Array.from({ length: BYTE }, (_, i) => i);
  private _i = 0;
  private _j = 0;

  constructor(key: number[]) {
    let j = 0;
    for (let i = 0; i < BYTE; i++) {
      j = (j + this._state[i] + key[i % key.length]) % BYTE;
      this._swap(i, j);
    }
  }

  nextByte(): number {
    this._i = (this._i + 1) % BYTE;
    this._j = (this._j + this._state[this._i]) % BYTE;
    this._swap(this._i, this._j);
    return this._state[(this._state[this._i] + this._state[this._j]) % BYTE];
  }

  private _swap(i: number, j: number) {
    const state = this._state;
    [state[i], state[j]] = [state[j], state[i]];
  }
}

/** A seed longer than the key folds back over its start. */
function foldIntoKey(seed: string): number[] {
  const key: number[] = [];
  let smear = 0;
  for (let p = 0; p < seed.length; p++) {
    const k = p % BYTE;
    smear ^= 19 * (key[k] ?? 0);
    key[k] = (smear + seed.charCodeAt(p)) & (BYTE - 1);
  }
  return key;
}
