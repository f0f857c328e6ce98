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
  vpmax8: describePage('vpmax8', 170, 220, { left: 5, top: 15, right: 5, bottom: 50 }),
  vpmax11: describePage('vpmax11', 230, 220, { left: 15, top: 15, right: 5, bottom: 5 }),
  etc8: describePage('etc8', 96, 96, { left: 5, top: 15, right: 0, bottom: 0 }),
  etc11: describePage('etc11', 132, 134, { left: 10, top: 15, right: 5, bottom: 5 }),
};

function describePage(
  model: string,
  width: number,
  height: number,
  margins: BrailleSize['margins'],
): BrailleSize {
  const name = ({ s }: Translator) => s(`graphing-calculator-label-braille-size-${model}`);
  return { width, height, margins, name };
}
