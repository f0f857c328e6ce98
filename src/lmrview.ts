/**
 * The view library on which every screen is written. This module adds the page's own attributes
 * and reports the library's warnings.
 */
import './lmrview/page-attributes';
import './lmrview/popover';
import { notify } from '#crash_reporter';
import { addWarningHandler } from '#submodules/lmrview/lmrview';

export * from '#submodules/lmrview/lmrview';
export type { FocusManager } from './lmrview/page-attributes';

addWarningHandler((warning) => notify(warning));
