/** The guided tours by name, in the order of the help menu. */
import type CalcEmbed from '#main/calc_embed';
import type { BaseTour } from './base_tour';
import { DerivativesTour } from './derivatives';
import { FoldersTour } from './folders';
import { AdvancedTablesTour } from './function_table';
import { ListsTour } from './lists';
import { RegressionsTour } from './regressions';
import { RestrictionsTour } from './restrictions';
import { TablesTour } from './scatter_plot';
import { SlidersTour } from './sliders';

export interface TourEntry {
  /**
   * Serves as the key in `allTours`, so it must be unique: of two entries with the same name, the
   * map would keep only the later one.
   */
  name: string;
  /**
   * The class itself, not an instance: whoever starts the tour constructs it with the calculator
   * that it is to guide through.
   */
  tour: new (calculator: CalcEmbed) => BaseTour;
  /** The message id of the title. */
  titleKey: string;
  /** Only the address of the page starts it. */
  hideInHelp?: boolean;
}

/**
 * Names and modules differ in places: `tables` is the tour from `scatter_plot`, `functiontable`
 * the one from `function_table`.
 */
const entries: TourEntry[] = [
  { name: 'sliders', tour: SlidersTour, titleKey: 'graphing-tours-heading-sliders' },
  { name: 'tables', tour: TablesTour, titleKey: 'graphing-tours-heading-tables' },
  { name: 'restrictions', tour: RestrictionsTour, titleKey: 'graphing-tours-heading-restrictions' },
  {
    name: 'functiontable',
    tour: AdvancedTablesTour,
    titleKey: 'graphing-tours-heading-advanced-tables',
    hideInHelp: true,
  },
  { name: 'regressions', tour: RegressionsTour, titleKey: 'graphing-tours-heading-regressions' },
  {
    name: 'lists',
    tour: ListsTour,
    titleKey: 'graphing-tours-heading-lists',
    hideInHelp: true,
  },
  {
    name: 'folders',
    tour: FoldersTour,
    titleKey: 'graphing-tours-heading-folders',
    hideInHelp: true,
  },
  {
    name: 'derivatives',
    tour: DerivativesTour,
    titleKey: 'graphing-tours-heading-derivatives',
    hideInHelp: true,
  },
];

/**
 * A `Map` iterates in the order of insertion, so going through it yields the order of `entries`,
 * hidden tours included. An unknown name gives undefined.
 */
export const allTours: ReadonlyMap<string, TourEntry> = new Map(
  entries.map((entry) => [entry.name, entry]),
);
