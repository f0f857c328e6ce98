/** Takes the place of the page's request object where a native app sends the requests. */

export interface XHRProxyRequest {
  url: string;
  method: string;
  headers: Record<string, string>;
  body: unknown;
}

export interface ProxiedAnswer {
  /** 0 when the connection failed. */
  status: number;
  headers?: Record<string, string>;
  body?: string;
}

/** Hands a call over, and gets the function that takes its answer. */
export type Proxy = (call: XHRProxyRequest, onAnswer: (answer: ProxiedAnswer) => void) => void;

export function makeRequestClass(proxy: Proxy): typeof XMLHttpRequest {
  class ProxiedRequest extends EventTarget {
    readyState = 0;
    status = 0;
    statusText = '';
    responseText = '';
    response = '';
    responseType = '';
    withCredentials = false;
    timeout = 0;
    onload: ((event: Event) => void) | null = null;
    onerror: ((event: Event) => void) | null = null;
    onabort: ((event: Event) => void) | null = null;
    onreadystatechange: ((event: Event) => void) | null = null;

    private _call: XHRProxyRequest = { url: '', method: 'GET', headers: {}, body: undefined };
    private _headers: [name: string, value: string][] = [];
    private _isAborted = false;

    open(method: string, url: string | URL) {
      this._call = { url: String(url), method, headers: {}, body: undefined };
      this.readyState = 1;
    }

    setRequestHeader(name: string, value: string) {
      this._call.headers[name] = value;
    }

    overrideMimeType() {}

    send(body?: unknown) {
      proxy({ ...this._call, body }, (answer) => {
        if (!this._isAborted) this._takeAnswer(answer);
      });
    }

    abort() {
      if (this._isAborted || this.readyState === 4) return;
      this._isAborted = true;
      this._tell('abort');
    }

    getResponseHeader(name: string): string | null {
      const isWanted = (given: string) => given.toLowerCase() === name.toLowerCase();
      return this._headers.find(([given]) => isWanted(given))?.[1] ?? null;
    }

    getAllResponseHeaders(): string {
      return this._headers.map(([name, value]) => `${name.toLowerCase()}: ${value}\r\n`).join('');
    }

    private _takeAnswer({ status, headers = {}, body = '' }: ProxiedAnswer) {
      this.status = status;
      this.responseText = body;
      this.response = body;
      this._headers = Object.entries(headers);
      this.readyState = 4;
      this._tell('readystatechange');
      this._tell(status === 0 ? 'error' : 'load');
    }

    private _tell(type: 'load' | 'error' | 'abort' | 'readystatechange') {
      const event = new Event(type);
      this[`on${type}`]?.(event);
      this.dispatchEvent(event);
    }
  }
  return ProxiedRequest as unknown as typeof XMLHttpRequest;
}
