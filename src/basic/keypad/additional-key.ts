import type { KeyName } from '#keypad/keys';
import type { AdditionalFunction } from '../model';

/** The keys of the functions that a host page may add to the four-function calculator. */
export const additionalKeys: Record<AdditionalFunction, KeyName> = {
  exponent: 'a^b',
  percent: '%',
  sqrt: 'sqrt',
  fraction: 'a/b',
};
