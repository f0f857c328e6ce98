/** The saved record of an image, and the statement that it hands to the evaluation engine. */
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

export interface ImageClickableInfo extends ClickableInfo {
  /** Addresses of the pictures shown while the pointer is over the image, and while it is pressed. */
  hoveredImage: string;
  depressedImage: string;
}

/** The fields that the engine evaluates, all but the last two as LaTeX. */
export interface DynamicImageProps {
  center: string;
  angle: string;
  width: string;
  height: string;
  opacity: string;
  clickableInfo: ImageClickableInfo;
  draggable: boolean;
}

export interface ImageProps extends DynamicImageProps {
  folderId: string;
  name: string;
  hidden: boolean;
  /** Drawn in front of the graphs instead of behind them. */
  foreground: boolean;
  secret: boolean;
}
export interface FullImageState extends ImageProps {
  type: 'image';
  id: string;
  image_url: string;
}
export interface ImageState extends Partial<Omit<ImageProps, 'clickableInfo'>> {
  type: 'image';
  id: string;
  image_url?: string;
  clickableInfo?: Partial<ImageClickableInfo>;
}

export interface ParsableImage extends DynamicImageProps {
  type: 'image';
  id: string;
  guid: string;
  index: number;
  color: string;
  shouldGraph: boolean;
  /** Whether the handles of the image are shown. */
  showPoints: boolean;
}

export const CLICKABLEINFO_DEFAULTS: ImageClickableInfo = {
  ...EXPRESSION_CLICKABLEINFO_DEFAULTS,
  hoveredImage: '',
  depressedImage: '',
};

export const DEFAULTS_DYNAMIC: DynamicImageProps = {
  center: '\\left(0,0\\right)',
  angle: '0',
  width: '10',
  height: '10',
  opacity: '1',
  clickableInfo: CLICKABLEINFO_DEFAULTS,
  draggable: false,
};

export const DEFAULTS: ImageProps = {
  folderId: '',
  name: '',
  hidden: false,
  foreground: false,
  secret: false,
  ...DEFAULTS_DYNAMIC,
};

const { folderId, ...others } = DEFAULTS;
/** Every field that is saved, in their order. */
export const FULL_DEFAULTS = { folderId, image_url: '', ...others };

export const texts: TextPlace[] = [
  ['image_url', 'image', 'expression-list-image-url'],
  ['clickableInfo.description', 'string', 'expression-list-image-clickable-description'],
  ['clickableInfo.hoveredImage', 'image', 'expression-list-image-clickable-hovered'],
  ['clickableInfo.depressedImage', 'image', 'expression-list-image-clickable-depressed'],
];

/** The full record; it shares the default sub-records, so copy it deeply before a change. */
export function inflateDefaults(state: ImageState): FullImageState {
  return { ...state, ...readSaved(state, FULL_DEFAULTS) };
}

export function stripDefaults(record: FullImageState): ImageState {
  const { clickableInfo, ...rest } = strip(DEFAULTS, record);
  const info = stripDefaultsAndMaybeReturnUndefined(CLICKABLEINFO_DEFAULTS, clickableInfo);
  return { ...rest, ...(info && { clickableInfo: info }) } as ImageState;
}

export function extractDynamicProperties(record: DynamicImageProps): DynamicImageProps {
  return extractPropertiesLike(record, DEFAULTS_DYNAMIC);
}

export function computeParsableState(record: FullImageState): ParsableImage {
  return {
    type: 'image',
    id: record.id,
    ...extractDynamicProperties(record),
    guid: '',
    index: 0,
    color: '',
    shouldGraph: !record.hidden,
    showPoints: false,
  };
}
