/** Draws a vector picture of the graph anew for worksheets: black on white, with strong lines and a frame. */
const svgNamespace = 'http://www.w3.org/2000/svg';

const lineWidths = [
  ['.lmr-svg-curve', 5],
  ['.lmr-svg-point', 10],
  ['.lmr-svg-axis-line', 4],
  ['.lmr-svg-minor-gridline, .lmr-svg-major-gridline', 1],
] as const;

export function toWorksheetSVG(svg: string): string {
  const page = new DOMParser().parseFromString(svg, 'image/svg+xml');
  const style = (selector: string, attributes: Record<string, string>) => {
    for (const element of page.querySelectorAll(selector)) {
      for (const [name, value] of Object.entries(attributes)) element.setAttribute(name, value);
    }
  };

  style('.lmr-svg-region', { fill: 'black' });
  style('.lmr-svg-label *', { stroke: 'none', fill: 'black' });
  // The outline of a number is a copy of it.
  for (const text of page.querySelectorAll('.lmr-svg-axis-value text')) {
    if (text.getAttribute('stroke') !== 'none') text.remove();
  }
  style('.lmr-svg-axis-value text', { 'font-family': 'Helvetica Neue', 'font-weight': 'bold' });
  for (const value of page.querySelectorAll('.lmr-svg-offcenter-axis-value')) value.remove();
  for (const [selector, width] of lineWidths) {
    style(selector, { stroke: 'black', 'stroke-width': `${width}`, 'stroke-opacity': '1' });
  }
  for (const background of page.querySelectorAll('.lmr-svg-background')) addFrame(background);
  return new XMLSerializer().serializeToString(page.firstChild!);
}

/** The inner edge runs the other way round than the outer one, so that only what lies between is filled. */
function addFrame(background: Element) {
  const [width, height] = ['width', 'height'].map((name) => Number(background.getAttribute(name)));
  const frame = background.ownerDocument.createElementNS(svgNamespace, 'path');
  const inner = `M${width - 3},3v${height - 6}H3V3H${width - 3}`;
  const outer = `M${width},0H0v${height}h${width}V0L${width},0z`;
  frame.setAttribute('d', `${inner} ${outer}`);
  background.parentNode!.append(frame);
}
