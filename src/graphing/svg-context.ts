/**
 * A drawing context that writes what is drawn on it as a vector picture.
 *
 * It understands the calls that the layers of the graph paper use, as a canvas does. Every saved
 * state is a group of elements, and so is every named part of the picture. A group takes over the
 * transforms that are made before anything is drawn in it; later ones stand on the elements.
 */
import { color as readColor, rgb } from 'd3-color';
import type { DrawingContext, PictureStructure } from './drawing-context';
import { PictureFonts } from './svg-context/fonts';
import { IDENTITY, invert, type Matrix, multiply } from './svg-context/matrix';
import { PathRecorder } from './svg-context/path';
import { formatNumber, makeElement, serialize, type XmlElement } from './svg-context/xml';

interface Group {
  element: XmlElement;
  parent?: Group;
  /** From its elements to the whole picture, once it has any. */
  matrix?: Matrix;
}

type Attributes = XmlElement['attributes'];
type Paint = CanvasRenderingContext2D['fillStyle'];

/** The members that make up the drawing state. */
const stateMembers = [
  ...(['fillStyle', 'strokeStyle', 'globalAlpha', 'lineWidth', 'lineJoin', 'lineCap'] as const),
  ...(['miterLimit', 'font', 'textAlign', '_dashes', '_matrix', '_group'] as const),
];

const textAnchors: Partial<Record<CanvasTextAlign, string>> = {
  center: 'middle',
  right: 'end',
  end: 'end',
};

export class SvgContext implements DrawingContext, PictureStructure {
  fillStyle: Paint = '#000000';
  strokeStyle: Paint = '#000000';
  lineJoin: CanvasLineJoin = 'miter';
  lineCap: CanvasLineCap = 'butt';
  miterLimit = 10;
  font = '10px sans-serif';
  textAlign: CanvasTextAlign = 'start';
  private _alpha = 1;
  private _lineWidth = 1;
  private _dashes: readonly number[] = [];
  private _matrix = IDENTITY;
  private _group: Group;

  private readonly _main: Group = { element: makeElement('g') };
  private readonly _saved: object[] = [];
  private readonly _path = new PathRecorder();
  /** The element painted last, until another path or group begins. */
  private _lastPath?: XmlElement;
  private readonly _classNames: string[] = [];
  private readonly _patterns = new Map<Paint, XmlElement>();
  private readonly _fonts = new PictureFonts();
  /** Tells the names in this picture from those in others on the same page. */
  private readonly _suffix = `-${makeHexDigits()}`;

  /** In pixels. */
  constructor(
    readonly width: number,
    readonly height: number,
  ) {
    this._group = this._main;
  }

  /** The picture as a document of its own. */
  getSerializedSvg(): string {
    const { width, height } = this;
    const attributes = {
      xmlns: 'http://www.w3.org/2000/svg',
      'xmlns:xlink': 'http://www.w3.org/1999/xlink',
      width,
      height,
      viewBox: `0 0 ${width} ${height}`,
    };
    const fontRules = this._fonts.getRules();
    const styles = fontRules === '' ? [] : [makeElement('style', {}, fontRules)];
    return serialize(
      makeElement('svg', attributes, ...styles, ...this._patterns.values(), this._main.element),
    );
  }

  // The structure of the picture

  _lmrStartNamedGroup(name: string) {
    this._openGroup({ id: name + this._suffix });
  }

  _lmrEndNamedGroup() {
    this._lastPath = undefined;
    this._group = this._group.parent ?? this._main;
  }

  _lmrSetTitle(title: string) {
    const { children } = this._group.element;
    const element = makeElement('title', {}, title);
    const present = children.findIndex((it) => typeof it !== 'string' && it.name === 'title');
    if (present < 0) children.unshift(element);
    else children[present] = element;
  }

  _lmrSaveClassName(className: string) {
    this._classNames.push(className);
    if (this._lastPath) this._lastPath.attributes.class ??= className;
  }

  _lmrRestoreClassName() {
    this._classNames.pop();
  }

  // The drawing state

  save() {
    this._saved.push(Object.fromEntries(stateMembers.map((name) => [name, this[name]])));
    this._openGroup({});
  }

  restore() {
    const state = this._saved.pop();
    if (!state) return;
    const { element } = this._group;
    Object.assign(this, state);
    this._lastPath = undefined;
    const { children } = this._group.element;
    if (element.children.length === 0 && children.at(-1) === element) children.pop();
  }

  get globalAlpha() {
    return this._alpha;
  }

  /** As on a canvas, impossible values change nothing. */
  set globalAlpha(alpha) {
    if (alpha >= 0 && alpha <= 1) this._alpha = alpha;
  }

  get lineWidth() {
    return this._lineWidth;
  }

  set lineWidth(width) {
    if (width > 0 && width < Infinity) this._lineWidth = width;
  }

  setLineDash(dashes: number[]) {
    this._dashes = [...dashes];
  }

  translate(x: number, y: number) {
    this._matrix = multiply(this._matrix, [1, 0, 0, 1, x, y]);
  }

  scale(x: number, y: number) {
    this._matrix = multiply(this._matrix, [x, 0, 0, y, 0, 0]);
  }

  rotate(angle: number) {
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
    this._matrix = multiply(this._matrix, [cos, sin, -sin, cos, 0, 0]);
  }

  getTransform() {
    return { a: this._matrix[0] };
  }

  // Paths

  beginPath() {
    this._path.clear();
    this._lastPath = undefined;
  }

  moveTo(x: number, y: number) {
    this._path.move(this._matrix, x, y);
  }

  lineTo(x: number, y: number) {
    this._path.line(this._matrix, x, y);
  }

  closePath() {
    this._path.close();
  }

  rect(x: number, y: number, width: number, height: number) {
    this.moveTo(x, y);
    this.lineTo(x + width, y);
    this.lineTo(x + width, y + height);
    this.lineTo(x, y + height);
    this.closePath();
  }

  arc(
    x: number,
    y: number,
    radius: number,
    start: number,
    end: number,
    isCounterclockwise = false,
  ) {
    this.ellipse(x, y, radius, radius, 0, start, end, isCounterclockwise);
  }

  ellipse(
    ...[x, y, radiusX, radiusY, rotation, start, end, isCounterclockwise = false]: Parameters<
      CanvasRenderingContext2D['ellipse']
    >
  ) {
    const shape = [x, y, radiusX, radiusY, rotation, start, end];
    this._path.ellipse(this._matrix, shape, isCounterclockwise);
  }

  fill() {
    this._paintPath(this._getFill());
  }

  stroke() {
    this._paintPath(this._getStroke());
  }

  // Elements

  /** The picture is clear until something is drawn; the layers clear it only then. */
  clearRect() {}

  fillRect(x: number, y: number, width: number, height: number) {
    this._add(makeElement('rect', { x, y, width, height, ...this._getFill() }));
  }

  fillText(text: string, x: number, y: number) {
    this._addText(text, x, y, this._getFill());
  }

  strokeText(text: string, x: number, y: number) {
    this._addText(text, x, y, this._getStroke());
  }

  drawImage(picture: HTMLImageElement, x: number, y: number, width: number, height: number) {
    const opacity = this.globalAlpha === 1 ? undefined : this.globalAlpha;
    this._add(makePicture(picture, { x, y, width, height, opacity }));
  }

  createPattern(picture: HTMLImageElement): CanvasPattern | null {
    // Only a canvas can make the object; here it stands for the element that paints with it.
    const canvas = document.createElement('canvas').getContext('2d')!;
    const pattern = canvas.createPattern(picture, 'repeat');
    if (!pattern) return null;
    const { naturalWidth: width, naturalHeight: height } = picture;
    const id = `pattern${this._patterns.size + 1}${this._suffix}`;
    const attributes = { id, width, height, patternUnits: 'userSpaceOnUse' };
    const element = makeElement('pattern', attributes, makePicture(picture, { width, height }));
    this._patterns.set(pattern, element);
    return pattern;
  }

  private _paintPath(paint: Attributes) {
    const inverse = invert(this._matrix);
    const d = inverse && this._path.getData(this._matrix, inverse);
    if (d) this._lastPath = this._add(makeElement('path', { d, ...paint }));
  }

  private _addText(text: string, x: number, y: number, paint: Attributes) {
    const [, style, size, family] = /^(?:(\w+) )?([\d.]+)px (.+)$/.exec(this.font) ?? [];
    // A canvas draws every blank, and line breaks as blanks.
    const content = text.replace(/[\t\n\f\r]/g, ' ');
    const attributes = {
      x: formatNumber(x),
      y: formatNumber(y),
      'xml:space': /^ | $| {2}/.test(content) ? 'preserve' : undefined,
      'font-family': this._fonts.use(family),
      'font-size': size,
      'font-style': style === 'normal' ? undefined : style,
      'text-anchor': textAnchors[this.textAlign],
      ...makeOpaque(paint),
    };
    this._add(makeElement('text', attributes, content));
  }

  private _add(element: XmlElement): XmlElement {
    const group = this._settle();
    element.attributes.transform = getTransform(group.matrix, this._matrix);
    element.attributes.class = this._classNames.at(-1);
    group.element.children.push(element);
    return element;
  }

  private _openGroup(attributes: Attributes) {
    this._lastPath = undefined;
    const parent = this._settle();
    const element = makeElement('g', { ...attributes, class: this._classNames.at(-1) });
    parent.element.children.push(element);
    this._group = { element, parent };
  }

  /** The group that the next element goes into. The first one decides about its transform. */
  private _settle(): Group & { matrix: Matrix } {
    const group = this._group;
    if (!group.matrix) {
      group.matrix = this._matrix;
      group.element.attributes.transform = getTransform(
        group.parent?.matrix ?? IDENTITY,
        this._matrix,
      );
    }
    return group as Group & { matrix: Matrix };
  }

  private _getFill(): Attributes {
    return { ...this._getPaint('fill', this.fillStyle), stroke: 'none' };
  }

  /** Not every program understands colours that are transparent themselves. */
  private _getPaint(kind: 'fill' | 'stroke', style: Paint): Attributes {
    const pattern = this._patterns.get(style);
    const color = typeof style === 'string' ? readColor(style) : undefined;
    const opacity = this.globalAlpha * (color?.opacity ?? 1);
    return {
      [kind]: pattern ? `url(#${pattern.attributes.id})` : (color?.formatHex() ?? String(style)),
      [`${kind}-opacity`]: opacity < 1 ? formatNumber(opacity) : undefined,
    };
  }

  private _getStroke(): Attributes {
    return {
      fill: 'none',
      ...this._getPaint('stroke', this.strokeStyle),
      'stroke-width': formatNumber(this.lineWidth),
      'stroke-linejoin': this.lineJoin,
      'stroke-linecap': this.lineCap,
      'stroke-miterlimit': this.miterLimit,
      'stroke-dasharray': this._dashes.map((dash) => formatNumber(dash)).join(' ') || undefined,
    };
  }
}

/** Some programs garble pale texts: these get the colour that they have on white paper. */
function makeOpaque(paint: Attributes): Attributes {
  const opaque = { ...paint };
  for (const kind of ['fill', 'stroke']) {
    const opacity = Number(paint[`${kind}-opacity`] ?? 1);
    const color = opacity < 1 ? rgb(String(paint[kind])) : undefined;
    if (!color) continue;
    const mix = (channel: number) => 255 + (channel - 255) * opacity;
    opaque[kind] = rgb(mix(color.r), mix(color.g), mix(color.b)).formatHex();
    opaque[`${kind}-opacity`] = undefined;
  }
  return opaque;
}

/** Leads from the elements under the second transform to those under the first. */
function getTransform(outer: Matrix, inner: Matrix): string | undefined {
  if (inner === outer) return undefined;
  const inverse = invert(outer);
  // Nothing is to be seen inside a flat group.
  if (!inverse) return undefined;
  const [a, b, c, d, e, f] = multiply(inverse, inner);
  const place = [e, f].map((value) => formatNumber(value));
  const turn = [a, b, c, d].map((value) => formatNumber(value, 6));
  if (turn.join() !== '1,0,0,1') return `matrix(${[...turn, ...place].join(' ')})`;
  return place.join() === '0,0' ? undefined : `translate(${place.join(' ')})`;
}

function makePicture(picture: HTMLImageElement, attributes: Attributes): XmlElement {
  const address = getDataAddress(picture);
  return makeElement('image', {
    ...attributes,
    preserveAspectRatio: 'none',
    'xlink:href': address,
  });
}

/** A vector picture is shown without loading anything else: it has to bring its pictures along. */
function getDataAddress(picture: HTMLImageElement): string {
  if (picture.src.startsWith('data:')) return picture.src;
  const canvas = document.createElement('canvas');
  canvas.width = picture.naturalWidth;
  canvas.height = picture.naturalHeight;
  canvas.getContext('2d')!.drawImage(picture, 0, 0);
  return canvas.toDataURL();
}

function makeHexDigits(): string {
  const [value] = crypto.getRandomValues(new Uint32Array(1));
  return value.toString(16).padStart(8, '0');
}
