/*
 * Checks the two converters that turn an export into a file, and the redrawing of a graph for
 * worksheets. The worksheet test sends one small picture, with a sample of each kind of element,
 * through toWorksheetSVG. It then parses the string that comes back and reads attributes from it,
 * so what is checked is the serialized result.
 */
import { expect, test } from 'vitest';
import dataUriToBlob from '#lib/data-uri-to-blob';
import svgStringToBlob from '#lib/svg-string-to-blob';
import { toWorksheetSVG } from './worksheet-svg';

test('a data address becomes a file of its bytes', async () => {
  const file = dataUriToBlob('data:image/png;base64,iVBO');
  expect(file.type).toBe('image/png');
  // Four base64 digits carry 24 bits, so the file has to hold exactly three bytes.
  expect([...new Uint8Array(await file.arrayBuffer())]).toEqual([0x89, 0x50, 0x4e]);
});

test('an SVG without its namespace, which no program would show, is refused', () => {
  expect(() => svgStringToBlob('<svg></svg>')).toThrow('xmlns');
});

test('a worksheet has black lines, plain numbers and a frame', () => {
  const svg = toWorksheetSVG(`<svg xmlns="http://www.w3.org/2000/svg" width="800" height="600">
    <g><rect class="lmr-svg-background" width="800" height="600" fill="white"/></g>
    <path class="lmr-svg-minor-gridline" stroke="#ccc"/><path class="lmr-svg-axis-line" stroke="#333"/>
    <g class="lmr-svg-axis-value"><text stroke="white">5</text><text stroke="none">5</text></g>
    <g class="lmr-svg-offcenter-axis-value"><text stroke="none">7</text></g>
    <path class="lmr-svg-curve" stroke="red" stroke-opacity="0.4"/><path class="lmr-svg-region" fill="red"/>
    <path class="lmr-svg-point" stroke="blue"/><g class="lmr-svg-label"><text stroke="red">A</text></g>
  </svg>`);
  const page = new DOMParser().parseFromString(svg, 'image/svg+xml');
  // Reads the first match only. Without a match each name gives undefined, so a lost element fails
  // the comparison.
  const read = (selector: string, ...names: string[]) =>
    names.map((name) => page.querySelector(selector)?.getAttribute(name));
  const line = ['stroke', 'stroke-width'];
  expect(read('.lmr-svg-minor-gridline', ...line)).toEqual(['black', '1']);
  expect(read('.lmr-svg-axis-line', ...line)).toEqual(['black', '4']);
  expect(read('.lmr-svg-curve', ...line, 'stroke-opacity')).toEqual(['black', '5', '1']);
  expect(read('.lmr-svg-point', ...line)).toEqual(['black', '10']);
  expect(read('.lmr-svg-region', 'fill')).toEqual(['black']);
  expect(read('.lmr-svg-label text', 'fill', 'stroke')).toEqual(['black', 'none']);
  expect(read('.lmr-svg-axis-value text', 'stroke', 'font-weight')).toEqual(['none', 'bold']);
  // Of the texts 5, 5, 7 and A, the outlined copy of 5 and the 7 away from the axis are gone. The
  // indentation of the picture counts as text too, hence the replace.
  expect(page.documentElement.textContent!.replace(/\s/g, '')).toBe('5A');
  // The frame has to follow the background directly for this selector to match. Its inner edge
  // lies 3 units inside: 800 − 3 = 797 across and 600 − 6 = 594 down.
  expect(read('rect + path', 'd')).toEqual(['M797,3v594H3V3H797 M800,0H0v600h800V0L800,0z']);
});
