/** The sizes of exported pictures, and how thick their lines are. */
import { type BrailleSize, brailleSizes } from '#graphing/braille-size-options';
import type { GraphSettings } from '#main/graph_settings';

export type Thickness = 'thin' | 'medium' | 'thick';

/**
 * The name is a function, so the text is looked up when the size is shown and not when this module
 * loads.
 */
const makeSize = (width: number, height: number, id: string): BrailleSize => ({
  width,
  height,
  margins: { left: 0, top: 0, right: 0, bottom: 0 },
  name: ({ s }) => s(`account-shell-label-export-size-${id}`),
});

/** By name. The last four are the pages of embossers. */
export const sizes: Record<string, BrailleSize> = {
  small_square: makeSize(160, 160, 'small-square'),
  medium_square: makeSize(400, 400, 'medium-square'),
  large_square: makeSize(1000, 1000, 'large-square'),
  medium_rectangle: makeSize(600, 400, 'medium-rectangle'),
  large_rectangle: makeSize(1200, 800, 'large-rectangle'),
  ...brailleSizes,
};

/**
 * Asks for own keys only, so a name that objects inherit, such as toString, does not pass for a
 * braille size.
 */
export const isBrailleSize = (size: string) => Object.hasOwn(brailleSizes, size);

/**
 * The second number of labelSize is for small_square, the first for all other sizes.
 */
const styles = {
  thin: { gridOpacity: 0.4, axisLineWidth: 1.5, graphLineWidth: 2.5, labelSize: [14, 10] },
  medium: { gridOpacity: 0.6, axisLineWidth: 2, graphLineWidth: 3.5, labelSize: [17, 12] },
  thick: { gridOpacity: 1, axisLineWidth: 2, graphLineWidth: 5, labelSize: [20, 14] },
};

/**
 * Changes the given settings in place. With medium, the major grid gets opacity 0.6 and the minor
 * one 0.6 / 2 = 0.3, curves are 3.5 wide and points 3 × 3.5 = 10.5.
 */
export function applyThickness(settings: GraphSettings, thickness: Thickness, size: string) {
  const { gridOpacity, axisLineWidth, graphLineWidth, labelSize } = styles[thickness];
  settings.majorAxisOpacity = gridOpacity;
  settings.minorAxisOpacity = gridOpacity / 2;
  settings.axisLineOffset = 0;
  settings.graphLineWidth = graphLineWidth;
  settings.pointLineWidth = 3 * graphLineWidth;
  settings.labelSize = labelSize[size === 'small_square' ? 1 : 0];
  settings.setProperty('axisLineWidth', axisLineWidth);
}
