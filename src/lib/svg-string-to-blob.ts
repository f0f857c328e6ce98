/** The text of an SVG as a file. */
export default function svgStringToBlob(svg: string): Blob {
  if (!svg.includes('xmlns=')) {
    throw new Error(
      'Programming error: <svg> elements require the "xmlns" attribute to render properly',
    );
  }
  return new Blob([svg], { type: 'image/svg+xml;charset=utf-8' });
}
