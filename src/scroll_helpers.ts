import $ from 'jquery';
import { clamp } from '#core/lib/clamp';

/**
 * Scrolls the container so that the element shows with a margin above and below it, in its middle
 * when it does not fit. Returns whether the container moved.
 */
export function scrollVisible(
  element: Element | JQuery,
  container: Element | JQuery,
  margin: number,
): boolean {
  const [el, box] = [$(element as Element), $(container as Element)];
  const [elementTop, boxTop] = [el.offset()?.top, box.offset()?.top];
  if (elementTop === undefined || boxTop === undefined) return false;

  const current = box.scrollTop() ?? 0;
  const top = elementTop - boxTop + current;
  const upper = top - margin;
  const lower = top + (el.outerHeight() ?? 0) + margin - (box.height() ?? 0);
  const target = lower <= upper ? clamp(current, lower, upper) : (upper + lower) / 2;
  if (target === current) return false;
  box.scrollTop(target);
  return box.scrollTop() !== current;
}
