/** What the browser and the device are, read once when the page loads. */

type Version = [major: number, minor: number, patch: number];

// Threads and Node tests have no page: there every flag is false.
const {
  userAgent = '',
  appVersion = '',
  platform = '',
  maxTouchPoints = 0,
} = globalThis.navigator ?? {};

export const IS_IE8 = /msie 8\.0/i.test(userAgent);
export const IS_IE9 = /msie 9\.0/i.test(userAgent);
export const IS_IE =
  /msie/i.test(userAgent) || (/trident/i.test(userAgent) && /rv:11/i.test(userAgent));
export const IS_EDGE = /edge/i.test(userAgent);
export const IS_IPAD = /ipad/i.test(userAgent);
export const IS_MOBILE = /mobile|android/i.test(userAgent);
export const IS_ANDROID = /android/i.test(userAgent);
/** Recent iPads say that they are Macs, but no Mac has a touch screen. */
export const IS_IOS =
  /ipad|iphone|ipod/i.test(userAgent) || (platform === 'MacIntel' && maxTouchPoints > 1);
export const IS_CHROME = /chrome/i.test(userAgent);
export const IS_FIREFOX = /firefox/i.test(userAgent);
export const IS_SAFARI = /^((?!chrome|android).)*safari/i.test(userAgent);
export const IS_APPLE = /mac|iphone|ipod|ipad/i.test(platform);
export const IS_WINDOWS = /win32/i.test(platform);
export const IS_TOUCH = /touch/i.test(userAgent);
export const IS_KINDLE = /kindle|silk/i.test(userAgent);
/** The browser of a braille note-taker. */
export const IS_BRAILLENOTE = /keyweb/i.test(userAgent);
export const IS_IN_IFRAME = typeof window !== 'undefined' && window.parent !== window;
export const IS_TABLET = IS_IPAD || IS_ANDROID || IS_KINDLE;
export const IS_TOUCH_DEVICE =
  IS_IOS || IS_ANDROID || /webos|blackberry|windows phone/i.test(userAgent);
export const SHOULD_NOT_AUTOFOCUS = IS_TOUCH_DEVICE;

export const IOS_VERSION = readVersion(/OS (\d+)_(\d+)(?:_(\d+))?/);
export const MAC_VERSION = readVersion(/OS X (\d+)_(\d+)(?:_(\d+))?/);
export const CHROME_VERSION = readVersion(/Chrom(?:e|ium)\/(\d+)\.(\d+)(?:\.(\d+))?/);

export const SUPPORTS_INPUTMODE = supportsInputMode();
export const SUPPORTS_CANVAS =
  typeof document !== 'undefined' && document.createElement('canvas').getContext('2d') !== null;

export const SUPPORTS_TRANSLATE3D =
  globalThis.CSS?.supports('transform', 'translate3d(1px,1px,0)') ?? false;

/** The value of a style transform that moves an element by so many pixels. */
export function translateRule(x: number, y: number): string {
  const [left, top] = [x, y].map((offset) => (offset === 0 ? '0' : `${offset}px`));
  return SUPPORTS_TRANSLATE3D ? `translate3d(${left},${top},0)` : `translate(${left},${top})`;
}

function readVersion(pattern: RegExp): Version | undefined {
  const match = pattern.exec(appVersion);
  return match ? [Number(match[1]), Number(match[2]), Number(match[3] ?? 0)] : undefined;
}

function supportsInputMode(): boolean {
  if (IOS_VERSION) return IOS_VERSION[0] >= 13;
  if (IS_IOS && MAC_VERSION) {
    const [major, minor] = MAC_VERSION;
    return major > 10 || (major === 10 && minor >= 15);
  }
  return IS_ANDROID && CHROME_VERSION !== undefined && CHROME_VERSION[0] >= 76;
}
