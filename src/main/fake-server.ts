/** Answers the page's requests in tests, in place of the server. */

export interface FakeRequest {
  method: string;
  path: string;
  /** Those of the query for GET, else those of the body. */
  fields: [name: string, value: string][];
  hasCookies: boolean;
}

export interface FakeAnswer {
  /** 0 when the connection fails. */
  status?: number;
  /** Sent as JSON, or as it is when it is a text. */
  body?: unknown;
}

/** Requests that nothing answers get an empty record. */
export function startFakeServer(
  getAnswer: (request: FakeRequest) => FakeAnswer | Promise<FakeAnswer> | undefined = () => ({}),
) {
  const requests: FakeRequest[] = [];
  const usual = window.XMLHttpRequest;

  class FakeXMLHttpRequest {
    withCredentials = false;
    status = 0;
    statusText = '';
    responseText = '';
    onload?: () => void;
    onerror?: () => void;
    private _method = '';
    private _url = '';
    private _type = '';

    open(method: string, url: string) {
      this._method = method;
      this._url = url;
    }

    async send(body: string | null) {
      const [path, query = ''] = this._url.split('?');
      const fields = [...new URLSearchParams(this._method === 'GET' ? query : (body ?? ''))];
      const request = { method: this._method, path, fields, hasCookies: this.withCredentials };
      requests.push(request);
      const answer = (await getAnswer(request)) ?? {};
      this.status = answer.status ?? 200;
      if (this.status === 0) {
        this.onerror?.();
        return;
      }
      const content = answer.body ?? {};
      this._type = typeof content === 'string' ? 'text/plain' : 'application/json';
      this.responseText = typeof content === 'string' ? content : JSON.stringify(content);
      this.onload?.();
    }

    getAllResponseHeaders() {
      return `content-type: ${this._type}\r\n`;
    }

    setRequestHeader() {}
    abort() {}
  }

  window.XMLHttpRequest = FakeXMLHttpRequest as unknown as typeof XMLHttpRequest;
  return {
    requests,
    stop() {
      window.XMLHttpRequest = usual;
    },
  };
}
