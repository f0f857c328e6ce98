/** The saved record of a simulation, and the statement that it hands to the evaluation engine. */
import { extractPropertiesLike } from '#core/lib/copy-properties';
import type { TextPlace } from '../translation/common';
import { CLICKABLEINFO_DEFAULTS as EXPRESSION_CLICKABLEINFO_DEFAULTS } from './expression';
import { savedRecord } from './saved-record';

/** The rules are applied on every step. */
export const CLICKABLEINFO_DEFAULTS = { ...EXPRESSION_CLICKABLEINFO_DEFAULTS, enabled: true };

export const DEFAULTS_DYNAMIC = {
  clickableInfo: CLICKABLEINFO_DEFAULTS,
  /** Steps per second as LaTeX; the empty text means 60. */
  fps: '',
};

export const { DEFAULTS, inflateDefaults, stripDefaults } = savedRecord(
  'simulation',
  { folderId: '', secret: false, isPlaying: false, ...DEFAULTS_DYNAMIC },
  ['clickableInfo'],
);

export type SimulationState = Parameters<typeof inflateDefaults>[0];
export type ParsableSimulation = ReturnType<typeof computeParsableState>;

export const texts: TextPlace[] = [];

export function extractDynamicProperties(record: typeof DEFAULTS_DYNAMIC): typeof DEFAULTS_DYNAMIC {
  return extractPropertiesLike(record, DEFAULTS_DYNAMIC);
}

export function computeParsableState(record: ReturnType<typeof inflateDefaults>) {
  return {
    type: 'simulation' as const,
    id: record.id,
    ...extractDynamicProperties(record),
    guid: '',
    index: 0,
  };
}
