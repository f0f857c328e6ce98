/** The saved record of an image, and the statement that it hands to the evaluation engine. */
import { extractPropertiesLike } from '#core/lib/copy-properties';
import type { TextPlace } from '../translation/common';
import { CLICKABLEINFO_DEFAULTS as EXPRESSION_CLICKABLEINFO_DEFAULTS } from './expression';
import { savedRecord } from './saved-record';

export const CLICKABLEINFO_DEFAULTS = {
  ...EXPRESSION_CLICKABLEINFO_DEFAULTS,
  /** Addresses of the pictures shown while the pointer is over the image, and while it is pressed. */
  hoveredImage: '',
  depressedImage: '',
};

/** The fields that the engine evaluates, all but the last two as LaTeX. */
export const DEFAULTS_DYNAMIC = {
  center: '\\left(0,0\\right)',
  angle: '0',
  width: '10',
  height: '10',
  opacity: '1',
  clickableInfo: CLICKABLEINFO_DEFAULTS,
  draggable: false,
};

export const DEFAULTS = {
  folderId: '',
  name: '',
  hidden: false,
  /** Drawn in front of the graphs instead of behind them. */
  foreground: false,
  secret: false,
  ...DEFAULTS_DYNAMIC,
};

/** Every field that is saved. */
export const FULL_DEFAULTS = { image_url: '', ...DEFAULTS };
const saved = savedRecord('image', FULL_DEFAULTS, ['clickableInfo']);
export const { inflateDefaults } = saved;

export type ImageState = Parameters<typeof inflateDefaults>[0];
export type FullImageState = ReturnType<typeof inflateDefaults>;
export type ParsableImage = ReturnType<typeof computeParsableState>;

export const texts: TextPlace[] = [
  ['image_url', 'image', 'expression-list-image-url'],
  ['clickableInfo.description', 'string', 'expression-list-image-clickable-description'],
  ['clickableInfo.hoveredImage', 'image', 'expression-list-image-clickable-hovered'],
  ['clickableInfo.depressedImage', 'image', 'expression-list-image-clickable-depressed'],
];

/** The address is saved even when it is empty. */
export function stripDefaults(record: FullImageState): ImageState {
  return { ...saved.stripDefaults(record), image_url: record.image_url };
}

export function extractDynamicProperties(record: typeof DEFAULTS_DYNAMIC): typeof DEFAULTS_DYNAMIC {
  return extractPropertiesLike(record, DEFAULTS_DYNAMIC);
}

export function computeParsableState(record: FullImageState) {
  return {
    type: 'image' as const,
    id: record.id,
    ...extractDynamicProperties(record),
    guid: '',
    index: 0,
    color: '',
    shouldGraph: !record.hidden,
    /** Whether the handles of the image are shown. */
    showPoints: false,
  };
}
