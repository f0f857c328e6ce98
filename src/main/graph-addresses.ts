/** What server and page know alike of a saved graph: how long its title may be, and where its files lie. */
import { site } from '#settings';

export const MAX_TITLE_LENGTH = 140;

export function getStateURL(hash: string): string {
  return `${site.graphFiles}/calc-states/production/${hash}`;
}

export function getThumbURL(hash: string): string {
  return `${site.graphFiles}/calc_thumbs/production/${hash}.png`;
}
