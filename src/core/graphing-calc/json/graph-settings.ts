/**
 * The settings of a graph that are saved with it, with their defaults. Saved graphs leave out what is at its
 * default: another default would change them all.
 */

export const AxisArrowModes = { NONE: 'NONE', POSITIVE: 'POSITIVE', BOTH: 'BOTH' } as const;
export type AxisArrowMode = keyof typeof AxisArrowModes;

export const DefaultGraphSettings = {
  showGrid: true,
  showXAxis: true,
  showYAxis: true,
  /** The distance between the numbers of an axis; 0 lets the graph paper choose. */
  xAxisStep: 0,
  yAxisStep: 0,
  /** Minor grid lines a step, 0 to 5; 0 lets the graph paper choose. */
  xAxisMinorSubdivisions: 0,
  yAxisMinorSubdivisions: 0,
  xAxisArrowMode: AxisArrowModes.NONE as AxisArrowMode,
  yAxisArrowMode: AxisArrowModes.NONE as AxisArrowMode,
  xAxisLabel: '',
  yAxisLabel: '',
  xAxisNumbers: true,
  yAxisNumbers: true,
  polarMode: false,
  polarNumbers: true,
  degreeMode: false,
  randomSeed: '',
  restrictGridToFirstQuadrant: false,
  /** The viewport keeps equal scales on both axes. */
  squareAxes: true,
};
export type GraphSettingsState = typeof DefaultGraphSettings;

export type PublicGraphSetting = Exclude<keyof GraphSettingsState, 'squareAxes'>;

/** The settings that the public interface offers. */
export const publicGraphSettings = Object.keys(DefaultGraphSettings).filter(
  (key) => key !== 'squareAxes',
) as PublicGraphSetting[];

export function isGraphSetting(key: string): key is PublicGraphSetting {
  return (publicGraphSettings as string[]).includes(key);
}
