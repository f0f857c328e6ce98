/**
 * Chooses the value and the range of a new slider by the place where its variable is used: the size
 * of a point runs from 0 to 10, the red of a colour from 0 to 255.
 */
import type { Base } from '#core/math/parsenode/base';
import { LineOpacity, LineWidth, Opacity, PointOpacity, PointSize } from '#core/types/styles';
import { Assignment, FunctionCall, Identifier } from '#parsenodes';
import { parse } from '#parser';

/** All as LaTeX. */
export interface SliderBounds {
  value: string;
  min: string;
  max: string;
  step?: string;
}

interface Options {
  degreeMode: boolean;
}

/** A LaTeX text of an item, with the name of the place where it stands. */
interface Field {
  latex: string;
  location: string;
}

const bounds = (value: number | string, min: string, max: string, step?: string): SliderBounds => ({
  value: String(value),
  min,
  max,
  ...(step !== undefined && { step }),
});

const boundsOfPlaces = new Map([
  ['pointSize', bounds(PointSize.DEFAULT, '0', '10')],
  ['lineWidth', bounds(LineWidth.DEFAULT, '0', '10')],
  ['fillOpacity', bounds(Opacity.DEFAULT, '0', '1')],
  ['lineOpacity', bounds(LineOpacity.DEFAULT, '0', '1')],
  ['pointOpacity', bounds(PointOpacity.DEFAULT, '0', '1')],
  ['labelSize', bounds(1, '0', '5')],
  ['imageOpacity', bounds(1, '0', '1')],
  ['imageWidth', bounds(10, '-10', '10')],
  ['imageHeight', bounds(10, '-10', '10')],
  ['simulationFPS', bounds(60, '0', '60')],
]);

function getBoundsOfPlace(place: string, { degreeMode }: Options): SliderBounds | undefined {
  const isAngle = place === 'labelAngle' || place === 'imageAngle';
  return isAngle ? bounds(0, '0', degreeMode ? '360' : '2\\pi') : boundsOfPlaces.get(place);
}

const channel = bounds(0, '0', '255', '1');
const hue = bounds(0, '0', '360', '1');
const portion = bounds(0.5, '0', '1');

/** One entry for each argument. */
const boundsOfColors = new Map([
  ['rgb', [channel, channel, channel]],
  ['hsv', [hue, portion, portion]],
]);

/** What the field asks of the variable, if anything. */
export function checkVariableForBoundRestrictions(
  variable: string,
  { parsed, location }: { parsed: Base; location: string },
  options: Options,
): SliderBounds[] | undefined {
  const isVariable = (node: Base) => node instanceof Identifier && node._symbol === variable;
  if (isVariable(parsed)) {
    const found = getBoundsOfPlace(location, options);
    return found && [found];
  }
  const expression = parsed instanceof Assignment ? parsed._expression : parsed;
  if (!(expression instanceof FunctionCall)) return undefined;
  const { args } = expression;
  return boundsOfColors
    .get(expression._symbol)
    ?.filter((_, at) => args[at] && isVariable(args[at]));
}

/** By variable. Where several fields ask for something, the last one counts. */
export function computeDefaults(
  fields: readonly Field[],
  variables: readonly string[],
  options: Options,
): Map<string, SliderBounds> {
  const defaults = new Map<string, SliderBounds>();
  for (const { latex, location } of fields) {
    const parsed = parse(latex);
    for (const variable of variables) {
      const found = checkVariableForBoundRestrictions(variable, { parsed, location }, options);
      if (found?.[0]) defaults.set(variable, found[0]);
    }
  }
  return defaults;
}
