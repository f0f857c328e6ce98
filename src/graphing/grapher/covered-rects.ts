/** What the controls over the graph paper cover: labels keep clear of it. */
import type { Rect } from '#core/math/recttransformation';
import type { Grapher } from '../grapher';

const controls = ['.lmr-overgraph-pillbox-elements', '.lmr-graphpaper-branding'];

/** In pixels from the corner of the paper. */
export function getCoveredRects({ $, controller }: Grapher): Rect[] {
  const paper = $[0].getBoundingClientRect();
  return controls
    .map((selector) => controller.find$(selector)[0])
    .filter((element) => element !== undefined)
    .map((element) => {
      const { left, top, right, bottom } = element.getBoundingClientRect();
      return {
        left: left - paper.left,
        top: top - paper.top,
        right: right - paper.left,
        bottom: bottom - paper.top,
      };
    });
}
