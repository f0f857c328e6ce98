/**
 * Finds the condition behind a curve, as on paper: "y=2x+3, 0<x<24" and "y=2x+3 for x from 0 to 24". It ends the
 * text, and the match begins where the curve ends.
 */

/** "-2.5" */
const NUMBER = String.raw`-?[\d.]+`;
/** "-2.5" as well as "a", "2pi" and "√2", which is "#2" here. */
const VALUE = String.raw`-?[\w.#]+`;
const COMPARED = '[<>]=?';
/** "[", "x∈[" or a word: "from 0". */
const FROM = String.raw`(?:(?<=\p{L} )|(?:x#)?\[)`;
/** ",", ";" or a word: "0 to 24". */
const TO = String.raw`(?:[;,] ?| \p{L}+ )`;

/** Some of these signs, and words such as "for x from". In "y=sin x 0<x<3", the first x is no word. */
const between = (signs: string) => String.raw`(?<![${signs}])(?! [tx] )[${signs}]+(?:\p{L}+ )*`;

/** Its group is "0<x<24" or "x>0". */
export const COMPARISON = new RegExp(
  String.raw`${between(' ,;([')}((?:${VALUE}${COMPARED})?[a-z]${COMPARED}${VALUE})[)\]]?$`,
  'gu',
);
/** Its groups are the ends of "[0;24]" or "0 to 24". */
export const INTERVAL = new RegExp(
  String.raw`${between(' ,;')}${FROM}(${NUMBER})${TO}(${NUMBER})\]?$`,
  'gu',
);
