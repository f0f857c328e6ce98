/*
 * Draws the logo as one inline SVG, put together as markup from the path list and set into the
 * span once that is mounted.
 */
import { Class } from '#lmrview';

/**
 * Each path has its place in the shared 48 by 9.876 view box, so widening one means moving those
 * after it.
 */
const letters = [
  'M0 .176h1.6V9.7H0z',
  'M3.88 2.7h1.6v3.8a1.6 1.6 0 0 0 3.2 0V2.7h1.6v3.8a3.2 3.2 0 0 1-6.4 0z',
  'M12.56 9.7V5.75a3.05 3.05 0 0 1 6.1 0V9.7h-1.6V5.75a1.45 1.45 0 0 0-2.9 0V9.7zM17.06 9.7V5.75a3.05 3.05 0 0 1 6.1 0V9.7h-1.6V5.75a1.45 1.45 0 0 0-2.9 0V9.7z',
  'M25.44 6.2a3.5 3.5 0 1 1 7 0 3.5 3.5 0 1 1-7 0zm1.6 0a1.9 1.9 0 1 0 3.8 0 1.9 1.9 0 1 0-3.8 0zM30.84 2.7h1.6v7h-1.6z',
  'M34.72 9.7v-3a4 4 0 0 1 4-4v1.6a2.4 2.4 0 0 0-2.4 2.4v3z',
  'M41 6.2a3.5 3.5 0 1 1 7 0 3.5 3.5 0 1 1-7 0zm1.6 0a1.9 1.9 0 1 0 3.8 0 1.9 1.9 0 1 0-3.8 0z',
];

/** The site's name, drawn. */
export class LumaroSVGLogo extends Class {
  template() {
    return (
      <span
        class="lmr-logo"
        didMount={(node) => {
          const paths = letters.map((d) => `<path d="${d}"/>`).join('');
          // Path data enters the markup unescaped.
          node.innerHTML = `<svg id="svg-lumaro" class="lmr-lumaro-svg-logo" viewBox="0 0 48 9.876" aria-hidden="true">${paths}</svg>`;
        }}
      />
    );
  }
}
