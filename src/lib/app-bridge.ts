/**
 * The page's side of the channel to the native apps that show it. In a browser on a desk it does
 * nothing.
 */
import { IS_ANDROID, IS_IOS } from '#browser';
import conditionalBlur from '#lib/conditional_blur';
import { warn } from '#lib/console';
import { ObservableModel } from '#observable_model';
import { site } from '#settings';
import { IosChannel } from './app-bridge/ios-channel';
import type { ProxiedAnswer } from './app-bridge/proxied-request';

declare global {
  var AppBridge: NativeBridge | undefined;
  /** Put there by the Android app. */
  var Android: Record<string, ((...args: unknown[]) => unknown) | undefined> | undefined;
  /** Names the app. */
  var platform: string | undefined;
  /** A page may bring its own answer to the back key. */
  var MainController: { handleAndroidBackButton?(): boolean } | undefined;
}

type Host = 'ios' | 'android' | 'none';

/** In milliseconds. */
const heartbeatInterval = 600_000;
const minutesPerHeartbeat = 10;

export class NativeBridge extends ObservableModel {
  appId: string | undefined;
  versionNumber: string | undefined;
  heartbeatTimeout: ReturnType<typeof setTimeout> | undefined;

  private readonly _ios: IosChannel | undefined;

  constructor(private readonly _host: Host) {
    super();
    const search = globalThis.location?.search ?? '';
    if (search.includes('simulateVersionNumber')) this.versionNumber = '?.?.?';
    if (_host === 'none') return;
    globalThis.AppBridge = this;
    if (_host === 'ios') {
      this._ios = new IosChannel();
      this._ios.start();
    }
    this.observeEvent('started resumed', (event) => {
      this.gaEvent(`${event}:${this.versionNumber}`);
      this.incrementHeartbeat(0);
    });
    document.addEventListener('click', rewriteLink, true);
  }

  // What the page asks of the app

  hideLoadingScreen = this._method('hideLoadingScreen');
  gaEvent = this._method('gaEvent');
  openGoogleLogin = this._method('openGoogleLogin');
  openAppleLogin = this._method('openAppleLogin');
  logout = this._method('logout');
  saveCookies = this._method('saveCookies');
  deleteCookies = this._method('deleteCookies');
  startSingleAppMode = this._method('startSingleAppMode');
  endSingleAppMode = this._method('endSingleAppMode');
  setWWWSubdomain = this._method('setWWWSubdomain');
  sendSerializedAnalyticsEvent = this._method('sendSerializedAnalyticsEvent');
  sendStoredLogsToLumaro = this._method('sendStoredLogsToLumaro');

  sendAnalyticsEvent(type: string, payload: unknown): void {
    this.sendSerializedAnalyticsEvent(JSON.stringify({ type, payload }));
  }

  private _method(name: string): (...args: unknown[]) => void {
    return (...args) => {
      if (this._host === 'ios') this._ios!.call(name, args);
      if (this._host !== 'android' || !globalThis.Android) return;
      // The app's methods are called on their object: it is no plain one.
      if (name in globalThis.Android) globalThis.Android[name]!(...args);
      else warn('call to missing Android method', name, args);
    };
  }

  // What the app tells the page

  _started(appId: string, versionNumber: string): void {
    this.appId = appId;
    this.versionNumber = versionNumber;
    this.triggerEvent('started');
  }

  _resumed(): void {
    this.triggerEvent('resumed');
  }

  onGoogleAuthResult(result: unknown): void {
    this.triggerEvent('onGoogleAuthResult', result);
  }

  onAppleAuthResult(result: unknown): void {
    this.triggerEvent('onAppleAuthResult', result);
  }

  onObjCXHRProxyResult(answer: ProxiedAnswer & { id: string }): void {
    this._ios?.answerRequest(answer);
  }

  isInApp(): boolean {
    return Boolean(globalThis.platform) && globalThis.platform !== 'www';
  }

  /** "false" when the page has used the back key for itself. */
  handleAndroidBackButtonAndReturnIfShouldMoveToBackground(): 'true' | 'false' {
    if (globalThis.Calc?.controller.isKeypadOpen()) {
      conditionalBlur();
      return 'false';
    }
    return globalThis.MainController?.handleAndroidBackButton?.() === true ? 'false' : 'true';
  }

  // Signs of life while the app is in use

  heartbeat(count: number): void {
    clearTimeout(this.heartbeatTimeout);
    this.gaEvent(`heartbeat-${minutesPerHeartbeat * count}`);
    this.incrementHeartbeat(count);
  }

  incrementHeartbeat(count: number): void {
    clearTimeout(this.heartbeatTimeout);
    this.heartbeatTimeout = setTimeout(() => this.heartbeat(count + 1), heartbeatInterval);
  }
}

/** Apps load the page from files of their own, and its links belong to the site. */
function rewriteLink({ target }: MouseEvent): void {
  const link = target instanceof Element ? target.closest<HTMLAnchorElement>('a[href]') : null;
  if (link?.protocol !== 'file:') return;
  const path = link.getAttribute('href')!;
  link.href = (site.serverAddress || site.address) + (path.startsWith('/') ? path : `/${path}`);
}

function detectHost(): Host {
  // A desktop browser that poses as an iPhone would ask, over the page, which program opens the calls.
  if (IS_IOS) return navigator.vendor.startsWith('Apple') ? 'ios' : 'none';
  return IS_ANDROID ? 'android' : 'none';
}

export default new NativeBridge(detectHost());
