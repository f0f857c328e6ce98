/** The settings of a graph that are saved with it, with their defaults. */

export const AxisArrowModes = { NONE: 'NONE', POSITIVE: 'POSITIVE', BOTH: 'BOTH' } as const;
export type AxisArrowMode = keyof typeof AxisArrowModes;

export interface GraphSettingsState {
  showGrid: boolean;
  showXAxis: boolean;
  showYAxis: boolean;
  /** The distance between the numbers of an axis; 0 lets the graph paper choose. */
  xAxisStep: number;
  yAxisStep: number;
  /** Minor grid lines a step, 0 to 5; 0 lets the graph paper choose. */
  xAxisMinorSubdivisions: number;
  yAxisMinorSubdivisions: number;
  xAxisArrowMode: AxisArrowMode;
  yAxisArrowMode: AxisArrowMode;
  xAxisLabel: string;
  yAxisLabel: string;
  xAxisNumbers: boolean;
  yAxisNumbers: boolean;
  polarMode: boolean;
  polarNumbers: boolean;
  degreeMode: boolean;
  randomSeed: string;
  restrictGridToFirstQuadrant: boolean;
  /** The viewport keeps equal scales on both axes. */
  squareAxes: boolean;
}

export const DefaultGraphSettings: GraphSettingsState = {
  showGrid: true,
  showXAxis: true,
  showYAxis: true,
  xAxisStep: 0,
  yAxisStep: 0,
  xAxisMinorSubdivisions: 0,
  yAxisMinorSubdivisions: 0,
  xAxisArrowMode: AxisArrowModes.NONE,
  yAxisArrowMode: AxisArrowModes.NONE,
  xAxisLabel: '',
  yAxisLabel: '',
  xAxisNumbers: true,
  yAxisNumbers: true,
  polarMode: false,
  polarNumbers: true,
  degreeMode: false,
  randomSeed: '',
  restrictGridToFirstQuadrant: false,
  squareAxes: true,
};

export type PublicGraphSetting = Exclude<keyof GraphSettingsState, 'squareAxes'>;

/** The settings that the public interface offers. */
export const publicGraphSettings = Object.keys(DefaultGraphSettings).filter(
  (key) => key !== 'squareAxes',
) as PublicGraphSetting[];

export function isGraphSetting(key: string): key is PublicGraphSetting {
  return (publicGraphSettings as string[]).includes(key);
}
