/** Closes boxes that lie over others on Escape, and when something else is used. */
import $ from 'jquery';
import { ESCAPE, lookup } from '#keys';
import type { TapEvent } from '#touchtracking';

/** `key` is a press of Enter or the space bar on something else. */
export type ClosedBy = 'Escape' | 'key' | 'pointer';

export interface Closing {
  /** What opened the box, and closes it itself. */
  control: Element | null | undefined;
  close?: (by: ClosedBy, target: Element) => void;
  /** Selects what else the calculator around the box offers for use beside it. */
  companions?: string;
  closesOnWheel?: boolean;
}

/** The open boxes and what covers them, the newest last: Escape closes one at a time. */
const layers: Element[] = [];
let count = 0;

/** Until the returned function is called, Escape leaves the boxes below the layer alone. */
export function coverBoxes(layer: Element): () => void {
  layers.push(layer);
  return () => void layers.splice(layers.indexOf(layer), 1);
}

/** Returns the function that ends it. */
export function closeFromOutside(box: Element, getClosing: () => Closing | undefined): () => void {
  const namespace = `.close-from-outside-${count++}`;
  const uncover = coverBoxes(box);
  $(document.body).on(`keydown${namespace}`, (event) => {
    const top = layers.filter((layer) => isForLayer(layer, event.target)).at(-1);
    if (lookup(event) !== ESCAPE || top !== box) return;
    // The layers below, such as a dialog, stay open.
    event.stopPropagation();
    event.preventDefault();
    getClosing()?.close?.('Escape', event.target);
  });
  $(document).on(`lmr-tapstart${namespace} wheel${namespace}`, (event: JQuery.TriggeredEvent) => {
    const closing = getClosing();
    if (!closing || !eventShouldClosePopover(box, closing, event)) return;
    const isKey = (event as Partial<TapEvent>).device === 'keyboard';
    closing.close?.(isKey ? 'key' : 'pointer', event.target);
  });
  return () => {
    uncover();
    $([document, document.body]).off(namespace);
  };
}

/** For a box in a calculator, companions in others are like the rest of the page. */
function eventShouldClosePopover(
  box: Element,
  { control, companions, closesOnWheel }: Closing,
  { type, target }: JQuery.TriggeredEvent,
): boolean {
  if (type === 'wheel' && !closesOnWheel) return false;
  if (box.contains(target) || control?.contains(target)) return false;
  const isCompanion = companions !== undefined && target.closest(companions) !== null;
  return !isCompanion || !(box.closest('.lmr-container') ?? document).contains(target);
}

/** What is typed into a page around the calculator is none of its business. */
function isForLayer(layer: Element, target: Element): boolean {
  // Where a button leaves the focus, the wrapper around the calculator has it.
  const outermost = $(layer).parents('.lmr-calculator-api-container, .lmr-wrapper').last()[0];
  return target === document.body || !outermost || outermost.contains(target);
}
