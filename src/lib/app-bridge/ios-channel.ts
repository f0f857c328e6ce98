/**
 * The channel to a native app on iOS.
 *
 * The app sees every address that a hidden frame is sent to: a call is such an address. It answers
 * through the global `ObjC_callback`, first with the names of its methods, and then call by call: the
 * next call goes out when the one before has been answered. Browsers on phones have the same frame,
 * whose address means nothing to them, and calls then wait for nobody.
 */
import { warn } from '#lib/console';
import { whenDocumentReady } from '#lib/document-ready';
import { makeRequestClass, type ProxiedAnswer } from './proxied-request';

type Callback = (result: unknown) => void;

declare global {
  var ObjC_callback: ((first: never, result?: unknown) => void) | undefined;
}

const noCallback = -1;

export class IosChannel {
  private _frame: HTMLIFrameElement | undefined;
  private _loaded = false;
  private _methods = new Set<string>();
  private _queuedMethodCalls: { methodName: string; args: unknown[] }[] = [];
  private _callbacks: (Callback | undefined)[] = [];
  private _freedIds: number[] = [];
  /** Addresses that wait for their answer; the app works on the first. */
  private _calls: string[] = [];
  private _requests = new Map<string, (answer: ProxiedAnswer) => void>();
  private _requestCount = 0;

  start(): void {
    whenDocumentReady(() => {
      globalThis.ObjC_callback = (names: string) => this._shakeHands(names.split(' '));
      const frame = document.createElement('iframe');
      frame.id = 'objc-bridge';
      frame.tabIndex = -1;
      frame.setAttribute('aria-hidden', 'true');
      // Fixed, because an absolute one makes the page scroll.
      frame.style.cssText = 'position: fixed; left: -1000px; z-index: -1';
      frame.src = 'lumaro:loaded';
      document.body.append(frame);
      this._frame = frame;
    });
  }

  call(methodName: string, args: unknown[]): void {
    if (!this._loaded) {
      this._queuedMethodCalls.push({ methodName, args });
    } else if (this._methods.has(methodName)) {
      this._send(methodName, args[0], args[1] as Callback | undefined);
    } else {
      warn('call to missing ObjC method', methodName, args);
    }
  }

  answerRequest({ id, ...answer }: ProxiedAnswer & { id: string }): void {
    const take = this._requests.get(id);
    this._requests.delete(id);
    take?.(answer);
  }

  private _shakeHands(names: string[]): void {
    this._loaded = true;
    this._methods = new Set(names);
    globalThis.ObjC_callback = (id: number, result) => this._takeResult(id, result);
    if (this._methods.has('proxyXHR')) this._proxyRequests();
    for (const { methodName, args } of this._queuedMethodCalls.splice(0)) {
      this.call(methodName, args);
    }
  }

  private _send(methodName: string, argument: unknown, callback?: Callback): void {
    const id = callback ? this._register(callback) : noCallback;
    const text = argument === undefined ? '' : String(argument);
    this._calls.push(`lumaro:${methodName}/${id}/${encodeURIComponent(text)}`);
    if (this._calls.length === 1) this._frame!.src = this._calls[0];
  }

  private _register(callback: Callback): number {
    const id = this._freedIds.pop() ?? this._callbacks.length;
    this._callbacks[id] = callback;
    return id;
  }

  private _takeResult(id: number, result: unknown): void {
    try {
      if (id !== noCallback) {
        const callback = this._callbacks[id];
        this._callbacks[id] = undefined;
        if (callback) this._freedIds.push(id);
        callback?.(result);
      }
    } finally {
      this._calls.shift();
      if (this._calls.length > 0) this._frame!.src = this._calls[0];
    }
  }

  private _proxyRequests(): void {
    window.XMLHttpRequest = makeRequestClass((call, onAnswer) => {
      const id = String(this._requestCount++);
      this._requests.set(id, onAnswer);
      this.call('proxyXHR', [JSON.stringify({ id, ...call })]);
    });
  }
}
