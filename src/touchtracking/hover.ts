/** Marks what is under the mouse, and tells it: tooltips wait for that. */
import $ from 'jquery';
import { getTrackedChain, isInScope } from '#touchtracking/regions';

/** While something is pressed, only what is around the press can be hovered. */
export function updateHover(target: EventTarget | null, pressed?: readonly Node[]): void {
  const chain = getTrackedChain(target);
  const next = new Set(pressed ? chain.filter((element) => pressed.includes(element)) : chain);
  for (const element of [...document.getElementsByClassName('lmr-hovered')]) {
    if (next.has(element) || !isInScope(element)) continue;
    element.classList.remove('lmr-hovered');
    $(element).trigger('hoverhide');
  }
  for (const element of next) {
    if (element.classList.contains('lmr-hovered')) continue;
    element.classList.add('lmr-hovered');
    $(element).trigger('hovershow');
  }
}

export function clearHover(): void {
  updateHover(null);
}
