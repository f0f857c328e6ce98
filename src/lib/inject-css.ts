/**
 * Puts styles into the page's head, one style element for each key, in the order of the keys. The
 * same key again replaces its styles.
 */
export default function injectCss(key: string, text: string): void {
  const styles = [...document.head.querySelectorAll<HTMLStyleElement>('style[data-css-key]')];
  let style = styles.find(({ dataset }) => dataset.cssKey === key);
  if (!style) {
    style = document.createElement('style');
    style.dataset.cssKey = key;
    const next = styles.find(({ dataset }) => dataset.cssKey! > key);
    document.head.insertBefore(style, next ?? null);
  }
  style.textContent = text;
}
