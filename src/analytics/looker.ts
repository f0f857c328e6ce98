/**
 * Records what users do on the site and sends it in small batches. Nobody waits for an answer, and
 * a batch that does not arrive is lost.
 */
import $ from 'jquery';
import { randomId } from '#crash_reporter';
import { site } from '#settings';

interface UsageEvent {
  eventType: string;
  pageLoadId: string;
  source: 'browser';
  app: string;
  userAgent: string;
  url: string;
  payloadJSON?: string;
  payloadNumber?: number;
}

declare global {
  /** A page may name its load itself. */
  var pageLoadId: string | undefined;
}

const batchSize = 50;
/** In milliseconds. */
const flushDelay = 1000;

const loadId = globalThis.pageLoadId ?? randomId();
const queue: UsageEvent[] = [];
let isBatchInFlight = false;
let isFlushRequested = false;
let lastLoggedAddress: string | undefined;

export function getPageLoadId(): string {
  return loadId;
}

export function log(fields: Partial<UsageEvent>): void {
  const event: UsageEvent = {
    eventType: 'eventType',
    pageLoadId: loadId,
    source: 'browser',
    app: 'tarvel',
    userAgent: navigator.userAgent,
    url: withoutSecrets(location.href),
    ...fields,
  };
  if (!isProduction()) {
    console.log('ignoring looker log: ', event);
    return;
  }
  queue.push(event);
  requestFlush();
}

export function logJSON(eventType: string, payload: object): void {
  log({ eventType, payloadJSON: JSON.stringify(payload) });
}

export function logNumber(eventType: string, payloadNumber: number): void {
  log({ eventType, payloadNumber });
}

/** Once for each address that the page has. */
export function logPageLoad(fields: object): void {
  const address = location.href;
  if (address === lastLoggedAddress) return;
  const isFirst = lastLoggedAddress === undefined;
  lastLoggedAddress = address;
  const { userLanguage, language } = navigator as Navigator & { userLanguage?: string };
  const referrer = isFirst ? { referrer: withoutSecrets(document.referrer) } : {};
  logJSON(isFirst ? 'page-load' : 'page-spa-load', {
    browserLang: userLanguage || language,
    ...referrer,
    ...fields,
  });
}

function isProduction(): boolean {
  return site.usageEvents !== '' && location.hostname === site.productionHost;
}

/** The token of a mailed link would let its reader take over the account. */
function withoutSecrets(address: string): string {
  return address.replace(/([?&])changeToken=[^&#]*&?/g, '$1');
}

function requestFlush(): void {
  if (isFlushRequested) return;
  isFlushRequested = true;
  setTimeout(() => {
    isFlushRequested = false;
    flush();
  }, flushDelay);
}

function flush(): void {
  if (isBatchInFlight || queue.length === 0) return;
  isBatchInFlight = true;
  const events = queue.splice(0, batchSize);
  $.ajax(site.usageEvents, {
    method: 'POST',
    contentType: 'application/json',
    data: JSON.stringify({ events }),
  }).always(() => {
    isBatchInFlight = false;
    requestFlush();
  });
}
