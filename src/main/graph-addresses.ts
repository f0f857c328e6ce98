/** Where the files of a saved graph lie, on the server and in the eyes of the page. */
import { site } from '#settings';

export function getStateURL(hash: string): string {
  return `${site.graphFiles}/calc-states/production/${hash}`;
}

export function getThumbURL(hash: string): string {
  return `${site.graphFiles}/calc_thumbs/production/${hash}.png`;
}
