import { nameIsWord } from '../../errormsg';
import type { ErrorNode } from '../../parsenode/base';

/** `time=3` and `height(t)=5t`: beginners name things by words, which read as products of letters. */
export function wordAsName(latex: string): ErrorNode | undefined {
  // The editor sees a cosine in "cost".
  const word = latex.replace('\\cos t', 'cost').replace(/\\space ?|\\left\([a-z]\\right\)$/gi, '');
  return /^[a-z]{2,}$/i.test(word) ? nameIsWord(`${word[0]}_${word.slice(1)}`) : undefined;
}
