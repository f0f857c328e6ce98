/**
 * The page's feature flags, read once from its query string and from `Lumaro.config`.
 *
 * A flag is a matter of presence: `?degreeMode=0` turns it on as `?degreeMode` does.
 */
import deepCopy from '#core/lib/deepCopy';
import { getQueryParams } from '#lib/parse-query-params';
import { site } from '#settings';

declare global {
  interface LumaroNamespace {
    config?: Record<string, unknown>;
    /** Names the build. */
    commit?: string;
  }
  var Lumaro: LumaroNamespace | undefined;
}

/** On when the key is present. */
const presenceFlags = [
  'testing',
  'maintenance',
  'disableScrollFix',
  'nativeOnscreenKeypad',
  'hidden',
  'disableMouseInteractions',
  'advancedStyling',
  'clickableObjects',
  'outofdom',
  'lockViewport',
  'administerSecretFolders',
  'degreeMode',
  'clearIntoDegreeMode',
  'plaidMode',
  'editOnWeb',
  'crossOriginSaveTest',
  'showResetButtonOnGraphpaper',
  'transparentBackground',
  'expressionsCollapsed',
  'invertedColors',
  'projectorMode',
  'pauseWhenOffscreen',
  'worksheetSVG',
  'audioTraceKeypad',
  'sciKeypad',
  '4fnKeypad',
  'ans',
  'restrictedFunctions',
  'forceEnableGeometryFunctions',
  'singleExpression',
  'restrictedEditing',
  'replaceCommaWith10Exp',
  'replaceRoundWithReciprocal',
  '3d',
];

/** True when the key is present, otherwise not in the map. */
const optionalFlags = ['braille', 'typingAsteriskWritesTimesSymbol'];

/** Off when the key "no" + name is present. */
const defaultFlags = [
  'links',
  'trace',
  'zoomFit',
  'images',
  'folders',
  'settingsMenu',
  'expressionsTopbar',
  'zoomButtons',
  'keypad',
  'graphpaper',
  'expressions',
  'branding',
  'pointsOfInterest',
  'plotSingleVariableImplicitEquations',
  'plotImplicits',
  'plotInequalities',
  'notes',
  'sliders',
  'brailleControls',
  'qwertyKeyboard',
  'functionDefinition',
  'labels',
  'distributions',
];

const config = readConfig();

export function get(key: string): unknown {
  return config.get(key);
}

/** Everything, as the options of a calculator; the caller may change the record freely. */
export function all(): Record<string, unknown> {
  return deepCopy(Object.fromEntries(config));
}

function readConfig(): Map<string, unknown> {
  const input = new Map<string, unknown>([
    ...getQueryParams(),
    ...Object.entries(globalThis.Lumaro?.config ?? {}),
  ]);
  const result = new Map<string, unknown>();
  for (const key of presenceFlags) result.set(key, input.has(key));
  for (const key of optionalFlags) if (input.has(key)) result.set(key, true);
  for (const key of defaultFlags) result.set(key, !input.has(`no${key}`));
  result.set(
    'decimalToFraction',
    input.has('4fnKeypad') ? input.has('decimalToFraction') : !input.has('nodecimalToFraction'),
  );

  const copyValue = (key: string, from = key, prefix = '') => {
    const value = input.get(from);
    if (value) result.set(key, prefix ? prefix + value : value);
  };
  copyValue('language', 'lang');
  copyValue('fontSize');
  copyValue('backgroundColor', 'backgroundColor', '#');
  copyValue('textColor', 'textColor', '#');

  result.set('no_navigation_warning', input.has('noconcat') || input.has('testing'));
  result.set('previewMessage', "You're previewing some new accessibility features.");
  result.set('previewFeedbackUrl', site.previewFeedback);
  result.set(
    'previewMode',
    input.has('previewMode') || globalThis.location?.hostname === site.previewHost,
  );
  const additional = input.get('additionalFunctions');
  if (input.has('exponentButtonForSquareRoot')) result.set('additionalFunctions', ['exponent']);
  else if (typeof additional === 'string') {
    result.set('additionalFunctions', additional.split(','));
  }
  return result;
}
