/** Pictures that fill regions instead of plain colours, shared by all papers of the page. */
import { offeredColors } from '#core/lib/color-helpers';
import { toOwnServer } from '#settings';

const pictures = new Map<string, HTMLImageElement>();

export function loadPlaid() {
  for (const [name, color] of Object.entries(offeredColors)) {
    const picture = new Image();
    // Else no screenshot could be read in a page of another site.
    picture.crossOrigin = 'anonymous';
    picture.src = toOwnServer(`/assets/img/april-fools/${name.toLowerCase()}.png`);
    pictures.set(color, picture);
  }
}

/** The picture of a colour, once it has loaded. */
export function getPlaid(color: string): HTMLImageElement | undefined {
  const picture = pictures.get(color);
  return picture?.complete && picture.naturalWidth > 0 ? picture : undefined;
}
