/** The pages of the embossers that images can be made for; a pixel is a dot. */
interface Translator {
  s(id: string): string;
}

export interface BrailleSize {
  width: number;
  height: number;
  /** Left blank around the graph. */
  margins: { left: number; top: number; right: number; bottom: number };
  name: (controller: Translator) => string;
}

/** By the model of the embosser. */
export const brailleSizes: Record<string, BrailleSize> = {
  vpmax8: {
    width: 170,
    height: 220,
    margins: { left: 5, top: 15, right: 5, bottom: 50 },
    name: ({ s }) => s('graphing-calculator-label-braille-size-vpmax8'),
  },
  vpmax11: {
    width: 230,
    height: 220,
    margins: { left: 15, top: 15, right: 5, bottom: 5 },
    name: ({ s }) => s('graphing-calculator-label-braille-size-vpmax11'),
  },
  etc8: {
    width: 96,
    height: 96,
    margins: { left: 5, top: 15, right: 0, bottom: 0 },
    name: ({ s }) => s('graphing-calculator-label-braille-size-etc8'),
  },
  etc11: {
    width: 132,
    height: 134,
    margins: { left: 10, top: 15, right: 5, bottom: 5 },
    name: ({ s }) => s('graphing-calculator-label-braille-size-etc11'),
  },
};
