/** Braille written on an image, a pixel for each dot. */
import { latexToNemeth, latexToUeb, textToNemeth, textToUeb } from '#vesko';

export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

export class BrailleFont {
  constructor(
    /** Pixels between neighbouring dots. */
    private readonly _dotSpacing: number,
    /** The white margin around a text. */
    private readonly _cellPadding: number,
    private readonly _brailleMode: string,
  ) {}

  get cellWidth(): number {
    return 2 + this._dotSpacing;
  }

  get cellHeight(): number {
    return 3 + 2 * this._dotSpacing;
  }

  /** The same font with a wider margin. */
  withMorePadding(): BrailleFont {
    return new BrailleFont(this._dotSpacing, this._cellPadding + 1, this._brailleMode);
  }

  /** The cells of a label. Numbers go without their indicator: nothing else stands there. */
  translate(latex: string): string {
    const result = this._brailleMode === 'nemeth' ? latexToNemeth(latex) : latexToUeb(latex);
    return result.isError ? '' : result.value.replace(/\u283c(?!$)/g, '');
  }

  /** The cells of a text that is no formula. */
  translateText(text: string): string {
    return this._brailleMode === 'nemeth' ? textToNemeth(text) : textToUeb(text);
  }

  measure(cells: string): number {
    return this.cellWidth * cells.length + (1 + this._dotSpacing) * (cells.length - 1);
  }

  /** Where a text starts that ends, margin included, at `right`. */
  alignRight(cells: string, right: number): number {
    return Math.round(right - (this.measure(cells) + this._cellPadding));
  }

  /** Moves a text into a layer. */
  clamp(cells: string, x: number, y: number, layer: { width: number; height: number }) {
    return {
      x: Math.max(0, Math.min(x, layer.width - this.measure(cells))),
      y: Math.max(0, Math.min(y, layer.height - this.cellHeight)),
    };
  }

  /** The room that a text takes, with its margin. */
  getBox(cells: string, x: number, y: number): Box {
    const padding = this._cellPadding;
    return {
      x: x - padding,
      y: y - padding,
      width: this.measure(cells) + 2 * padding,
      height: this.cellHeight + 2 * padding,
    };
  }

  draw(ctx: CanvasRenderingContext2D, cells: string, x: number, y: number) {
    const box = this.getBox(cells, x, y);
    ctx.fillStyle = '#ffffff';
    ctx.fillRect(box.x, box.y, box.width, box.height);
    ctx.fillStyle = '#000000';
    const pitch = 1 + this._dotSpacing;
    for (let at = 0; at < cells.length; at++) {
      const left = x + at * (3 + 2 * this._dotSpacing);
      const dots = cells.charCodeAt(at) - 0x2800;
      for (let dot = 0; dot < 6; dot++) {
        if (!(dots & (1 << dot))) continue;
        ctx.fillRect(left + (dot < 3 ? 0 : pitch), y + (dot % 3) * pitch, 1, 1);
      }
    }
  }
}
