/**
 * Turns src/icons/NAME.svg into `lmr-icon-NAME` classes: masks that take size and colour from the
 * text around them. Import them as `virtual:icons.css`.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { resolve } from 'node:path';

const FOLDER = 'src/icons';
const ID = 'virtual:icons.css';
/**
 * Reads the folder on every call, so a rebuild finds icons that were added since.
 */
const files = () =>
  readdirSync(FOLDER)
    .filter((name) => name.endsWith('.svg'))
    .map((name) => `${FOLDER}/${name}`);

function iconStyles() {
  const rules = files().map((file) => {
    // Cuts the folder with its slash and the ending: src/icons/plus.svg gives plus.
    const name = file.slice(FOLDER.length + 1, -4);
    // Encodes everything, then turns back what may stand plainly in a quoted url(). Double quotes
    // become single ones, since they would end the string. A # stays %23, or it would begin a
    // fragment.
    const svg = encodeURIComponent(readFileSync(file, 'utf8').trim())
      .replace(/%20/g, ' ')
      .replace(/%3D/g, '=')
      .replace(/%3A/g, ':')
      .replace(/%2F/g, '/')
      .replace(/%2C/g, ',')
      .replace(/%22/g, "'");
    // Sets only the variable; the shared rule below draws it as a mask.
    return `.lmr-icon-${name}::before { --icon: url("data:image/svg+xml,${svg}"); }`;
  });
  return `.lmr-calculator-api-container {
  i[class*='lmr-icon-'] {
    line-height: 1;
  }
  i[class*='lmr-icon-']::before {
    content: '';
    display: inline-block;
    width: 1em;
    height: 1em;
    vertical-align: -0.125em;
    background: currentColor;
    mask: var(--icon) center / contain no-repeat;
    forced-color-adjust: none;
    /* In forced colours the icon follows the text around it, where browsers can do that. */
    forced-color-adjust: preserve-parent-color;
  }
  ${rules.join('\n  ')}
}
`;
}

/** For the build. */
export const icons = () => ({
  name: 'icons',
  // The namespace ties the two steps together: the import is moved into it, and the loader answers
  // for that namespace alone. Watching the folder notices icons that come or go, watching the
  // files notices edits.
  setup({ onResolve, onLoad }) {
    onResolve({ filter: /^virtual:icons\.css$/ }, ({ path }) => ({ path, namespace: 'icons' }));
    onLoad({ filter: /.*/, namespace: 'icons' }, () => ({
      contents: iconStyles(),
      loader: 'css',
      watchDirs: [resolve(FOLDER)],
      watchFiles: files().map((file) => resolve(file)),
    }));
  },
});

/** For the tests. */
export const iconModule = () => ({
  name: 'icons',
  enforce: 'pre',
  // The leading \0 is Rollup's sign for a virtual module, which keeps other plugins from looking
  // for it on disk. The load step must therefore compare with the same prefix.
  resolveId: (id) => (id === ID ? `\0${ID}` : undefined),
  load: (id) => (id === `\0${ID}` ? iconStyles() : undefined),
});
