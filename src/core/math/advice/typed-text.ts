import { isFunctionName } from './words';

/** What stands for the commands that are no names. */
const SIGNS = new Map([
  ['sqrt', '#'],
  ['left', ''],
  ['right', ''],
  ['frac', ''],
  ['space', ' '],
  ['cdot', '*'],
  ['le', '<='],
  ['ge', '>='],
  ['sim', '~'],
  ['degree', '°'],
]);

/**
 * A formula as somebody types it: "What costs it?" for `What\space\cos ts\space it?`. Words are whole here,
 * whatever functions the editor has found in them. All other signs are "#", as some are spelled like words.
 * Blanks around operators are left out, but not the one before a negative number, and so is the "=" that asks.
 */
export function typedText(latex: string): string {
  return latex
    .replace(/\\frac\{d\}\{d\w+\}/g, '#')
    .replace(/\\operatorname\{([a-zA-Z]+)\}/g, '\\$1 ')
    .replace(/\\([a-zA-Z]+) ?|\\(.)|(\}\{)|[{}]/g, (_, command, sign, fraction) => {
      if (!command) return sign ?? (fraction ? '/' : '');
      const isName = isFunctionName(command) || /^(pi|ans)$/.test(command);
      return SIGNS.get(command) ?? (isName ? command : '#');
    })
    .replace(/ *([+*/=<>~:]|-(?= )) */g, '$1')
    .replace(/(?<=\d\)?)=\??$/, '')
    .trim();
}
