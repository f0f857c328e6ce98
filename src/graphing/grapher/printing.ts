/**
 * On paper, a picture stands in place of the graph: drawn anew for the size that it has there, and as fine
 * as printers are.
 */
import './printing.css';
import type { Grapher } from '../grapher';
import { takePicture } from './screenshots';

const DOTS_PER_PIXEL = 3;

/** Returns how to stop. */
export function followPrinting(grapher: Grapher): () => void {
  const life = new AbortController();
  let picture: HTMLElement | undefined;
  const turn = (isPrinting: boolean) => {
    picture?.remove();
    picture = isPrinting && grapher.isVisible ? drawForPaper(grapher) : undefined;
    if (picture) grapher.$.append(picture);
    grapher.$.toggleClass('lmr-printed', picture !== undefined);
    if (!grapher.largestPrint) scaleCalculator(grapher, picture !== undefined);
  };
  observePrinting(turn, life.signal);
  return () => {
    turn(false);
    life.abort();
  };
}

/** Tells when the page begins to be printed and when that ends, each time perhaps twice. */
export function observePrinting(turn: (isPrinting: boolean) => void, signal?: AbortSignal): void {
  window.matchMedia('print').addEventListener('change', ({ matches }) => turn(matches), { signal });
  // Some browsers print a copy of the page, for which the page itself gets no other notice.
  window.addEventListener('beforeprint', () => turn(true), { signal });
  window.addEventListener('afterprint', () => turn(false), { signal });
}

function drawForPaper(grapher: Grapher): HTMLElement {
  const { screen } = grapher.getProjection();
  const largest = grapher.largestPrint ?? screen;
  const scale = Math.min(largest.width / screen.width, largest.height / screen.height);
  const width = screen.width * scale;
  const height = screen.height * scale;
  const picture = takePicture(grapher, {
    width,
    height,
    targetPixelRatio: DOTS_PER_PIXEL,
    preserveAxisNumbers: true,
    showLabels: true,
    showMovablePoints: true,
  }) as HTMLCanvasElement;
  picture.className = 'lmr-printed-graph';
  // A small paper has less room. In a page of someone else, the calculator has its own.
  const pageHeight = grapher.largestPrint ? '100vh' : '100%';
  picture.style.cssText = `max-width:min(100%,${width}px);max-height:min(${pageHeight},${height}px)`;
  return picture;
}

/** A host's page gives its calculators what room it has. There they are printed whole, but smaller. */
function scaleCalculator({ $ }: Grapher, isPrinting: boolean) {
  const container = $.closest('.lmr-container');
  container.parent().toggleClass('lmr-scaled-print', isPrinting);
  container.css({
    '--lmr-screen-width': `${container.width()}px`,
    '--lmr-screen-height': `${container.height()}px`,
  });
}
