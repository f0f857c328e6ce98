/** The saved record of a simulation, and the statement that it hands to the evaluation engine. */
import { extractPropertiesLike } from '#core/lib/copy-properties';
import {
  stripDefaults as strip,
  stripDefaultsAndMaybeReturnUndefined,
} from '#core/lib/default-spec';
import { readSaved } from '#core/lib/read-saved';
import type { TextPlace } from '../translation/common';
import {
  type ClickableInfo,
  CLICKABLEINFO_DEFAULTS as EXPRESSION_CLICKABLEINFO_DEFAULTS,
} from './expression';

export interface DynamicSimulationProps {
  /** Its rules are applied on every step. */
  clickableInfo: ClickableInfo;
  /** Steps per second as LaTeX; the empty text means 60. */
  fps: string;
}
export interface SimulationProps extends DynamicSimulationProps {
  folderId: string;
  secret: boolean;
  isPlaying: boolean;
}
export interface FullSimulationState extends SimulationProps {
  type: 'simulation';
  id: string;
}
export interface SimulationState extends Partial<Omit<SimulationProps, 'clickableInfo'>> {
  type: 'simulation';
  id: string;
  clickableInfo?: Partial<ClickableInfo>;
}

export interface ParsableSimulation extends DynamicSimulationProps {
  type: 'simulation';
  id: string;
  guid: string;
  index: number;
}

export const CLICKABLEINFO_DEFAULTS: ClickableInfo = {
  ...EXPRESSION_CLICKABLEINFO_DEFAULTS,
  enabled: true,
};

export const DEFAULTS_DYNAMIC: DynamicSimulationProps = {
  clickableInfo: CLICKABLEINFO_DEFAULTS,
  fps: '',
};

export const DEFAULTS: SimulationProps = {
  folderId: '',
  secret: false,
  isPlaying: false,
  ...DEFAULTS_DYNAMIC,
};

export const texts: TextPlace[] = [];

/** The full record; it shares the default sub-records, so copy it deeply before a change. */
export function inflateDefaults(state: SimulationState): FullSimulationState {
  return { ...state, ...readSaved(state, DEFAULTS) };
}

export function stripDefaults(record: FullSimulationState): SimulationState {
  const { clickableInfo, ...rest } = strip(DEFAULTS, record);
  const info = stripDefaultsAndMaybeReturnUndefined(CLICKABLEINFO_DEFAULTS, clickableInfo);
  return { ...rest, ...(info && { clickableInfo: info }) } as SimulationState;
}

export function extractDynamicProperties(record: DynamicSimulationProps): DynamicSimulationProps {
  return extractPropertiesLike(record, DEFAULTS_DYNAMIC);
}

export function computeParsableState(record: FullSimulationState): ParsableSimulation {
  return {
    type: 'simulation',
    id: record.id,
    ...extractDynamicProperties(record),
    guid: '',
    index: 0,
  };
}
