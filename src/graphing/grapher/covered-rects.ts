/** What the controls over the graph paper cover: labels keep clear of it. */
import type { Rect } from '#core/math/recttransformation';
import type { Grapher } from '../grapher';

/** In pixels from the corner of the paper. */
export function getCoveredRects({ $, controller }: Grapher): Rect[] {
  const paper = $[0].getBoundingClientRect();
  // The box around the buttons has room for more of them. Names alone are found fastest.
  const [buttons] = controller.find$('.lmr-overgraph-pillbox-elements');
  const controls = [
    ...(buttons?.children ?? []),
    ...controller.find$('.lmr-overgraph-icon-container'),
    ...controller.find$('.lmr-graphpaper-branding'),
  ];
  return controls.map((element) => {
    const { left, top, right, bottom } = element.getBoundingClientRect();
    return {
      left: left - paper.left,
      top: top - paper.top,
      right: right - paper.left,
      bottom: bottom - paper.top,
    };
  });
}
