/** Pages about the art contest, in the language of the visitor. */
import { site } from '#settings';

/** How the addresses name the languages that have a page of their own. */
const languageNames = new Map([
  ['zh-TW', 'chinese-traditional'],
  ['zh', 'chinese'],
  ['da', 'danish'],
  ['nl', 'dutch'],
  ['fr', 'french'],
  ['de', 'german'],
  ['it', 'italian'],
  ['ja', 'japanese'],
  ['ko', 'korean'],
  ['pt', 'portuguese'],
  ['ru', 'russian'],
  ['es', 'spanish'],
  ['sv', 'swedish'],
  ['th', 'thai'],
  ['no', 'norwegian'],
]);

export function getArticleURL(language: string): string {
  const name = getLanguageName(language);
  return `${site.contestArticle}${name === undefined ? '' : `-${name}`}/`;
}

/** The form for people who enter the graph of somebody else. */
export function getFormURL(language: string): string {
  return site.contestForm.replace('LANGUAGE', getLanguageName(language) ?? 'default');
}

/** The form with what is known filled in. It takes the values as they are, not encoded. */
export function getPopulatedFormURL(country: string, graphURL: string): string {
  const { contestFormCountry, contestFormGraph } = site;
  return `${getFormURL('')}?${contestFormCountry}=${country}&${contestFormGraph}=${graphURL}`;
}

function getLanguageName(language: string): string | undefined {
  return languageNames.get(language === 'zh-TW' ? language : language.split('-')[0]);
}
