/** Axes, grid, numbers and names of an image for an embosser, around curves that are drawn already. */
import type { GraphSettings } from '../graph-settings';
import type { Projection } from '../projection';
import { type Box, BrailleFont } from './text';
import { type Axis, chooseStep, getTicks, label } from './ticks';

/** How a family of embossers is drawn for. */
export interface EmbosserProfile {
  /** Pixels between the dots of a cell. */
  dotSpacing: number;
  /**
   * White pixels on each side of a text. They belong to the box tested against curves, so a larger
   * value also drops more numbers.
   */
  cellPadding: number;
  /**
   * Passed to the graph paper when it draws the curves; nothing in `Plot` reads it.
   */
  graphLineWidth: number;
  /** Filled regions get a pattern in place of their fill. */
  embossPatternInequalities: boolean;
  /**
   * Lines also need the setting `showGrid`. Without them, each numbered place gets a short mark on
   * its axis.
   */
  hasGrid: boolean;
  axisColor: string;
  /**
   * Used for the short marks as well as for full grid lines.
   */
  gridColor: string;
}

/** What is transparent on a layer is free. */
export type Layers = Record<
  'fills' | 'pattern' | 'grid' | 'curves' | 'labels',
  CanvasRenderingContext2D
>;

/** The distance between the signs of the pattern. */
const patternPitch = 6;

/**
 * Works on layers that already hold curves and fills. The constructor takes a snapshot of the
 * curves, and `draw` then writes texts to `labels`, lines and white areas to `grid`, and crosses
 * to `pattern`. White on `grid` is more than background: being opaque, it marks room as taken when
 * the pattern is laid.
 */
export class Plot {
  private readonly _settings: GraphSettings;
  private readonly _width: number;
  private readonly _height: number;
  /** The pixel of the origin. */
  private readonly _x0: number;
  private readonly _y0: number;
  private readonly _font: BrailleFont;
  private readonly _isGridShown: boolean;
  private readonly _curves: Pixels;

  constructor(
    private readonly _projection: Projection,
    private readonly _profile: EmbosserProfile,
    brailleMode: string,
    private readonly _layers: Layers,
  ) {
    const { screen, settings } = _projection;
    this._settings = settings;
    this._width = screen.width;
    this._height = screen.height;
    // A line lies before its place: at the very edge, an axis would be lost.
    this._x0 = Math.round(_projection.mapx(0)) || 1;
    this._y0 = Math.round(_projection.mapy(0)) || 1;
    this._font = new BrailleFont(_profile.dotSpacing, _profile.cellPadding, brailleMode);
    // Read once, so the curves must be on their layer before a `Plot` is made; later ones would
    // not stop a number.
    this._curves = new Pixels(_layers.curves);
    this._isGridShown = _profile.hasGrid && settings.showGrid;
  }

  /**
   * The order matters. Numbers put white on the grid layer, which would wipe out axes drawn
   * earlier, and the pattern comes last because it reads what grid and labels have taken.
   */
  draw() {
    const { showXAxis, showYAxis } = this._settings;
    const ticks = this._getTicks();
    this._drawNames();
    if (showXAxis) this._drawXNumbers(ticks.x);
    if (showYAxis) this._drawYNumbers(ticks.y);
    if (showXAxis && showYAxis) this._drawOriginLabel();
    this._drawGrid(ticks);
    if (this._profile.embossPatternInequalities) this._drawPattern();
  }

  /** The numbered places of both axes, but none at the very edge or where the axes cross. */
  private _getTicks(): Record<'x' | 'y', Tick[]> {
    const { _font: font, _projection: projection, _settings: settings } = this;
    const { screen, viewport } = projection;
    const { xmin, xmax, ymin, ymax } = viewport;
    const xAxis = { min: xmin, max: xmax, map: (value: number) => projection.mapx(value) };
    const yAxis = { min: ymin, max: ymax, map: (value: number) => projection.mapy(value) };
    const xStep = chooseStep(xAxis, font);
    // With equal scales both axes share one step, so that the grid is made of squares.
    const yStep = viewport.isSquare(screen) ? xStep : chooseStep(yAxis, font);
    const place = (axis: Axis, step: typeof xStep, size: number, isCrossed: boolean) =>
      getTicks(axis, step)
        .map((value) => ({ value, pixel: Math.round(axis.map(value)) }))
        .filter(({ pixel }) => pixel >= 2 && pixel <= size - 2)
        .filter(({ value }) => value !== 0 || !isCrossed);
    // Zero is dropped only if the other axis is shown, since its line and the origin label stand
    // there. The limits 2 and size - 2 keep the three white pixels around a line inside the layer.
    return {
      x: place(xAxis, xStep, this._width, settings.showYAxis),
      y: place(yAxis, yStep, this._height, settings.showXAxis),
    };
  }

  private _drawNames() {
    const { _projection: projection, _settings: settings, _x0: x0, _y0: y0 } = this;
    const font = this._font.withMorePadding();
    if (settings.showXAxis && projection.coordsAreOnscreen(this._width - 6, y0 - 8, 0)) {
      const cells = font.translateText(settings.xAxisLabel || 'x');
      // For one cell of the etc models on 117 pixels: 115 - (2 + 2) = 111. Names are not tested
      // against curves; their white box covers what lies below.
      const x = font.alignRight(cells, this._width - 2);
      this._drawText(font, cells, x, y0 - (2 + 2 * font.cellHeight));
    }
    if (settings.showYAxis && projection.coordsAreOnscreen(x0 + 4, 1, 0)) {
      this._drawText(font, font.translateText(settings.yAxisLabel || 'y'), x0 + 4, 1);
    }
  }

  private _drawXNumbers(ticks: Tick[]) {
    const font = this._font;
    // The width of the sign depends on the code: 5 - 2 = 3 pixels in Nemeth and 8 - 2 = 6 in UEB,
    // with no space between dots.
    const minusWidth = font.measure(label(-1, font)) - font.measure(label(1, font));
    // The axis itself comes first, so the list is never empty and the area is sound even with
    // numbers switched off.
    const boxes = [{ x: 0, y: this._y0, width: this._width, height: 1 }];
    for (const { pixel, value } of this._settings.xAxisNumbers ? ticks : []) {
      // Puts the first digit, not the sign, under the mark. For -8 at pixel 12 in Nemeth, x is 12
      // - 1 - 3 = 8 and the digit starts in column 11, where the mark is.
      const x = pixel - 1 - (value < 0 ? minusWidth : 0);
      boxes.push(...this._drawWhereFree(label(value, font), x, this._y0 + 4));
    }
    this._keepPatternFrom(boxes);
  }

  private _drawYNumbers(ticks: Tick[]) {
    const font = this._font;
    const boxes = [{ x: this._x0, y: 0, width: 1, height: this._height }];
    for (const { pixel, value } of this._settings.yAxisNumbers ? ticks : []) {
      const cells = label(value, font);
      const x = font.alignRight(cells, this._x0 - 4);
      // Centres the middle row of dots on the mark at pixel - 1: a height of 3 gives rows pixel -
      // 2 to pixel, a height of 5 gives pixel - 3 to pixel + 1.
      boxes.push(...this._drawWhereFree(cells, x, pixel - Math.ceil(font.cellHeight / 2)));
    }
    this._keepPatternFrom(boxes);
  }

  private _drawOriginLabel() {
    const { xAxisNumbers, yAxisNumbers } = this._settings;
    // A zero if either axis has numbers, otherwise the letter o.
    const cells = this._font.translate(xAxisNumbers || yAxisNumbers ? '0' : 'o');
    const x = this._font.alignRight(cells, this._x0 - 2);
    const y = this._y0 + 2;
    // Without this check, clamping would pull the label to an edge although the origin is out of
    // view.
    if (this._projection.coordsAreOnscreen(x, y, 0)) this._drawWhereFree(cells, x, y);
  }

  private _drawText(font: BrailleFont, cells: string, left: number, top: number) {
    const { x, y } = font.clamp(cells, left, top, this._projection.screen);
    font.draw(this._layers.labels, cells, x, y);
  }

  /** Gives the box of the text, or nothing where a curve is in the way. */
  private _drawWhereFree(cells: string, left: number, top: number): Box[] {
    // Clamped before the test, because the room must be free where the text finally stands. Only
    // curves are tested, not other labels.
    const { x, y } = this._font.clamp(cells, left, top, this._projection.screen);
    const box = this._font.getBox(cells, x, y);
    if (!this._curves.isEmpty(box)) return [];
    this._font.draw(this._layers.labels, cells, x, y);
    return [box];
  }

  /** Only a pattern minds what is white. */
  private _keepPatternFrom(boxes: Box[]) {
    if (!this._profile.embossPatternInequalities) return;
    // One rectangle around all boxes, so no crosses appear between numbers either. With y0 = 57
    // and numbers at 61, it covers rows 57 to 64 over the full width.
    const left = Math.min(...boxes.map((box) => box.x));
    const top = Math.min(...boxes.map((box) => box.y));
    const right = Math.max(...boxes.map((box) => box.x + box.width));
    const bottom = Math.max(...boxes.map((box) => box.y + box.height));
    this._fill('#ffffff', left, top, right - left, bottom - top);
  }

  private _fill(color: string, x: number, y: number, width: number, height: number) {
    const { grid } = this._layers;
    grid.fillStyle = color;
    grid.fillRect(x, y, width, height);
  }

  /** A line at a place lies in the pixels before it. */
  private _drawGrid(ticks: Record<'x' | 'y', Tick[]>) {
    const { _height: height, _width: width, _x0: x0, _y0: y0 } = this;
    const { axisColor, gridColor } = this._profile;
    const { showXAxis, showYAxis } = this._settings;
    // White around the lines keeps fills away from them.
    if (this._isGridShown) {
      // Covers pixel - 2 to pixel, with the line in the middle. All white is laid before any
      // colour, or the band of one line would cut the lines crossing it.
      for (const { pixel } of ticks.x) this._fill('#ffffff', pixel - 2, 0, 3, height);
      for (const { pixel } of ticks.y) this._fill('#ffffff', 0, pixel - 2, width, 3);
    }
    // Rows y0 - 4 to y0 + 2: the marks take y0 - 3 to y0 + 1, with one white row on either side.
    if (showXAxis) this._fill('#ffffff', 0, y0 - 4, width, 7);
    if (showYAxis) this._fill('#ffffff', x0 - 4, 0, 7, height);

    for (const { pixel } of ticks.x) {
      if (this._isGridShown) this._fill(gridColor, pixel - 1, 0, 1, height);
      else if (showXAxis) this._fill(gridColor, pixel - 1, y0 - 3, 1, 5);
    }
    for (const { pixel } of ticks.y) {
      if (this._isGridShown) this._fill(gridColor, 0, pixel - 1, width, 1);
      else if (showYAxis) this._fill(gridColor, x0 - 3, pixel - 1, 5, 1);
    }
    // Drawn after the grid lines, so the axis keeps its own colour at each crossing.
    if (showXAxis) this._fill(axisColor, 0, y0 - 1, width, 1);
    if (showYAxis) this._fill(axisColor, x0 - 1, 0, 1, height);
    this._drawArrows();
  }

  private _drawArrows() {
    const { _height: height, _width: width, _x0: x0, _y0: y0 } = this;
    const { showXAxis, showYAxis, xAxisArrowMode, yAxisArrowMode } = this._settings;
    const draw = (x: number, y: number) => this._fill(this._profile.axisColor, x, y, 1, 1);
    // Five pixels make a tip: n = 0 is the point at the edge, and each step sideways goes one
    // pixel back.
    for (let n = -2; n <= 2; n++) {
      const back = Math.abs(n);
      if (showYAxis && yAxisArrowMode !== 'NONE') draw(x0 - 1 + n, back);
      if (showYAxis && yAxisArrowMode === 'BOTH') draw(x0 - 1 + n, height - 1 - back);
      if (showXAxis && xAxisArrowMode !== 'NONE') draw(width - 1 - back, y0 - 1 + n);
      if (showXAxis && xAxisArrowMode === 'BOTH') draw(back, y0 - 1 + n);
    }
  }

  /** Small crosses where a region is filled and nothing else is near. */
  private _drawPattern() {
    const { fills, grid, labels, pattern } = this._layers;
    const filled = new Pixels(fills);
    // Grid and labels are read only now, when both are complete; the curves have not changed since
    // the constructor.
    const taken = [new Pixels(grid), this._curves, new Pixels(labels)];
    pattern.fillStyle = '#000000';
    // Positions count from the corner of the layer, not of a region, so crosses in separate
    // regions line up.
    for (let x = 0; x < this._width; x += patternPitch) {
      for (let y = 0; y < this._height; y += patternPitch) {
        const block = { x, y, width: 3, height: 3 };
        // A block reaching past the edge is not full, so no cross is cut off.
        if (!filled.isFull(block) || !taken.every((pixels) => pixels.isEmpty(block))) continue;
        pattern.fillRect(x + 1, y, 1, 3);
        pattern.fillRect(x, y + 1, 3, 1);
      }
    }
  }
}

interface Tick {
  value: number;
  /**
   * Rounded; the line itself is drawn in the pixel before it.
   */
  pixel: number;
}

/** What is drawn on a layer at one moment. */
class Pixels {
  private readonly _image: ImageData;

  constructor(ctx: CanvasRenderingContext2D) {
    // A copy: drawing on the layer afterwards does not show here.
    this._image = ctx.getImageData(0, 0, ctx.canvas.width, ctx.canvas.height);
  }

  isEmpty(box: Box): boolean {
    return this._every(box, (opacity) => opacity === 0);
  }

  /**
   * Any opacity above zero counts, so a translucent fill is full as well.
   */
  isFull(box: Box): boolean {
    return this._every(box, (opacity) => opacity > 0);
  }

  /** Beyond its edges, a layer is transparent. */
  private _every({ x, y, width, height }: Box, test: (opacity: number) => boolean): boolean {
    const image = this._image;
    for (let row = y; row < y + height; row++) {
      for (let column = x; column < x + width; column++) {
        // Without this test, a column past the right edge would read a pixel of the next row.
        const isInside = row >= 0 && row < image.height && column >= 0 && column < image.width;
        const opacity = isInside ? image.data[4 * (row * image.width + column) + 3] : 0;
        if (!test(opacity)) return false;
      }
    }
    return true;
  }
}
