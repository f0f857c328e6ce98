/*
 * Checks how a settings object takes values from a host, works out its look from them and tells
 * the graph paper to redraw. Each test builds fresh settings, changes them through the bulk setter
 * or through setProperty on them or their config, and reads back properties, getters or recorded
 * calls. Where warnings matter, console.warn is replaced before the values are sent, since the
 * messages are part of what is compared.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { DefaultGraphSettings } from '#core/graphing-calc/json/graph-settings';
import { GraphSettings } from './graph_settings';

// Puts the real console.warn back, so that calls recorded in one test are not counted in the next.
afterEach(() => {
  vi.restoreAllMocks();
});

// Each row holds what is sent, what the settings must then contain and the exact warnings. Text
// that reads as a number, such as '2' or even ' ', is converted silently, while 7 subdivisions
// become 5 with a warning.
test.for<[object, object, string[]]>([
  [{ xAxisStep: '2', polarMode: true, xAxisLabel: 'time' }, { xAxisStep: 2, polarMode: true }, []],
  [
    { showGrid: 'false' },
    { showGrid: false },
    [
      'showGrid must be a Boolean. You provided false (string), which we changed to false (boolean).',
    ],
  ],
  [
    { xAxisArrowMode: 'UP' },
    { xAxisArrowMode: 'NONE' },
    ['unknown AxisArrowMode. Allowed values are: \nNONE\nPOSITIVE\nBOTH'],
  ],
  [
    { xAxisMinorSubdivisions: 7 },
    { xAxisMinorSubdivisions: 5 },
    [
      'minorSubdivisions must be an integer between 0 and 5. You provided 7, which we changed to 5.',
    ],
  ],
  [
    { xAxisStep: 'two' },
    { xAxisStep: 0 },
    ['xAxisStep must be a number. You provided two, which we changed to 0.'],
  ],
  [{ yAxisStep: ' ' }, { yAxisStep: 0 }, []],
  [
    { yAxisLabel: 3, randomSeed: 4 },
    { yAxisLabel: '', randomSeed: '4' },
    [
      'yAxisLabel must be a string. you provided a number.',
      'randomSeed must be a string. you provided a number.',
    ],
  ],
])('a host may send %o', ([sent, expected, warnings]) => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const settings = new GraphSettings();
  settings.setGraphSettings(sent);
  expect(settings).toMatchObject(expected);
  // Flattening joins the arguments of all the calls, so an unexpected warning fails a row that
  // lists none.
  expect(warn.mock.calls.flat()).toEqual(warnings);
});

test('a setting that does not exist is dropped and the others are named', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const settings = new GraphSettings();
  // Every plain object inherits a member of this name, so a lookup along the prototype chain would
  // take it for a known setting.
  settings.setGraphSettings({ constructor: 1 });
  const [[first], [second]] = warn.mock.calls;
  expect(first).toBe('Invalid graph setting "constructor".');
  expect(second.split('\n').slice(1)).toEqual(Object.keys(DefaultGraphSettings));
  expect(settings).toBeInstanceOf(GraphSettings);
});

test('lines grow in projector mode and again while they are highlighted', () => {
  const settings = new GraphSettings();
  const look = () => [settings.labelSize, settings.graphLineWidth, settings.curveOpacity];
  expect(look()).toEqual([14, 2.5, 0.7]);
  settings.config.setProperty('projectorMode', true);
  expect(look()).toEqual([19, 5, 0.7]);
  settings.setProperty('highlight', true);
  // Both highlighted widths are 1.4 times the plain ones: 5 becomes 7 here, and 2.5 becomes 3.5
  // below.
  expect(look()).toEqual([19, 7, 1]);
  const copy = GraphSettings.fromObject(settings);
  expect([copy.labelSize, copy.graphLineWidth, copy.config.getProperty('projectorMode')]).toEqual([
    19,
    7,
    undefined,
  ]);
  settings.config.setProperty('projectorMode', false);
  expect(look()).toEqual([14, 3.5, 1]);
});

test('the colours of the host are inverted with all the others, not by themselves', () => {
  const settings = new GraphSettings();
  const getColors = () => [settings.getBackgroundColor(), settings.getTextColor()];
  expect(getColors()).toEqual(['#ffffff', '#000000']);
  // The short #FEC comes back as #ffeecc, and the text stays black although inversion is on.
  settings.config.setProperties({ invertedColors: true, backgroundColor: '#FEC' });
  expect(getColors()).toEqual(['#ffeecc', '#000000']);
});

test('the graph paper redraws for every setting and option that it shows', () => {
  const settings = new GraphSettings();
  const calls: string[] = [];
  settings.registerCallbacks({
    redrawAllLayers: () => calls.push('redraw'),
    viewportController: { enforceSquareAxes: () => calls.push('square') },
  });
  settings.setProperty('showGrid', false);
  settings.setProperty('showGrid', false);
  settings.config.setProperty('projectorMode', true);
  settings.config.setProperty('language', 'fr');
  settings.setProperty('squareAxes', false);
  // The list is compared whole: five assignments leave three redraws and one call for square axes,
  // so a needless redraw fails as surely as a missing one.
  expect(calls).toEqual(['redraw', 'redraw', 'redraw', 'square']);
});
