/*
 * Loads the browser flags and the key lookup under a made-up navigator and checks what they make
 * of it. The flags are computed while their module is evaluated, so the stub must stand before the
 * import, and the module registry must be emptied between loads. The cases cover devices whose
 * user agent misleads, the versions from which the input mode counts as supported, and characters
 * typed with Option.
 */
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.resetModules();
});

async function loadOn(userAgent: string, platform: string, maxTouchPoints = 0) {
  // The first test loads the module twice, and without this the second import would return the
  // flags of the first.
  vi.resetModules();
  // The versions are read from appVersion, which browsers give as the user agent without this
  // prefix.
  const appVersion = userAgent.replace('Mozilla/', '');
  vi.stubGlobal('navigator', { userAgent, appVersion, platform, maxTouchPoints });
  return import('#browser');
}

const webkit = 'AppleWebKit/605.1.15 (KHTML, like Gecko)';
const mac = 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)';

test('an iPad that says it is a Mac is known by its touch screen', async () => {
  const safari = `${mac} ${webkit} Version/17.0 Safari/605.1.15`;
  const iPad = await loadOn(safari, 'MacIntel', 5);
  expect(iPad).toMatchObject({ IS_IOS: true, IS_SAFARI: true, SUPPORTS_INPUTMODE: true });
  // In "OS X 10_15_7" no digit follows "OS ", so there is no iOS version, and the input mode is
  // judged by the Mac version.
  expect([iPad.IOS_VERSION, iPad.MAC_VERSION]).toEqual([undefined, [10, 15, 7]]);
  const desktop = await loadOn(safari, 'MacIntel');
  expect(desktop).toMatchObject({ IS_IOS: false, IS_APPLE: true, SUPPORTS_INPUTMODE: false });
});

test.for([
  [`Mozilla/5.0 (iPhone; CPU iPhone OS 12_4 like Mac OS X) ${webkit} Mobile Safari/604.1`, false],
  [`Mozilla/5.0 (iPhone; CPU iPhone OS 13_0 like Mac OS X) ${webkit} Mobile Safari/604.1`, true],
  ['Mozilla/5.0 (Linux; Android 10) Chrome/75.0.3770.101 Mobile Safari/537.36', false],
  ['Mozilla/5.0 (Linux; Android 10) Chrome/76.0.3809.89 Mobile Safari/537.36', true],
] as const)('%s supports the input mode: %s', async ([userAgent, supported]) => {
  // The Android rows get this platform too, which changes nothing here: IS_IOS asks the platform
  // only for 'MacIntel'.
  const browser = await loadOn(userAgent, 'iPhone');
  expect(browser).toMatchObject({ SUPPORTS_INPUTMODE: supported, IS_TOUCH_DEVICE: true });
});

test('Chrome names Safari and is none', async () => {
  const chrome = await loadOn(`${mac} Chrome/120.0.1.2 Safari/537.36`, 'MacIntel');
  expect(chrome).toMatchObject({ IS_CHROME: true, IS_SAFARI: false, CHROME_VERSION: [120, 0, 1] });
  // Zero, and -0 with it, is written without a unit.
  expect([chrome.translateRule(0, 12), chrome.translateRule(-0, 0.5)]).toEqual([
    'translate(0,12px)',
    'translate(0,0.5px)',
  ]);
});

test('on an Apple keyboard Option types signs, and the key behind them is found', async () => {
  vi.resetModules();
  vi.stubGlobal('navigator', { userAgent: mac, appVersion: mac, platform: 'MacIntel' });
  const { lookupChar } = await import('#keys');
  const typed = [
    { key: 'π', altKey: true },
    { key: '∏', altKey: true, shiftKey: true },
    { key: 'é', altKey: true },
    { key: 'π' },
  ];
  // With Option, π leads back to P. Without it, π is a letter of its own and only becomes upper
  // case.
  expect(typed.map(lookupChar)).toEqual(['P', 'P', 'É', 'Π']);
});
