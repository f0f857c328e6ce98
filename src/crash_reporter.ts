/**
 * The page's one door to crash reporting. Nothing happens before `init`, so code may report freely
 * on pages that send no reports.
 */
import { site } from '#settings';

/** What is about to be sent. */
export interface CrashReport {
  errorClass: string;
  errorMessage: string;
  metaData: Record<string, unknown>;
  /** Drops the report. */
  ignore(): void;
  isIgnored(): boolean;
}

export interface ReportOptions {
  severity?: 'error' | 'warning' | 'info';
  metaData?: Record<string, unknown>;
}

export interface ClientSettings {
  apiKey: string;
  maxBreadcrumbs: number;
  appVersion: string | undefined;
  releaseStage: string;
  consoleBreadcrumbsEnabled: boolean;
  beforeSend(report: CrashReport): void;
}

export interface CrashClient {
  notify(error: unknown, options?: ReportOptions): void;
  leaveBreadcrumb(name: string, metaData?: object, type?: string, timestamp?: string): void;
}

/** Errors of browser extensions and of scripts that other programs put into pages. */
const ignoredTexts = [
  'UnhandledRejection',
  'lnrAppboy',
  'socratic',
  'MyAppGet',
  'SymBrowser_',
  'mobincube_',
  '_avast_submit',
  'Cannot redefine property: googletag',
  'jcarousel',
  "SyntaxError: Unexpected identifier 'script'",
  '__gCrWeb.autofill.extractForms',
  'BrowseITEXT',
  "Can't find variable: removeAllHighlights",
  'aAttribruteValue.parentNode.getAttribute',
  'vid_mate_check',
  'GetImageTagSrcFromPoint',
  "Can't find variable: didEnterViewPort",
  'tinyMCE is not defined',
];

let client: CrashClient | undefined;
let applicationStep: ((report: CrashReport) => void) | undefined;
let sentCount = 0;
let pageLoadId = '';

export function init(createClient: (settings: ClientSettings) => CrashClient): void {
  if (client) return;
  sentCount = 0;
  pageLoadId = randomId();
  client = createClient({
    apiKey: site.crashReportKey,
    maxBreadcrumbs: 40,
    appVersion: globalThis.Lumaro?.commit,
    releaseStage: getReleaseStage(globalThis.location?.hostname ?? ''),
    consoleBreadcrumbsEnabled: false,
    beforeSend: filterAndNumber,
  });
}

export function notify(error: unknown, options?: ReportOptions): void {
  client?.notify(error, options);
}

/** Records a step that later reports carry. */
export function leaveBreadcrumb(
  name: string,
  metaData?: object,
  type?: string,
  timestamp?: string,
): void {
  client?.leaveBreadcrumb(name, metaData && withJsonTexts(metaData), type, timestamp);
}

/** Lets the application add to every report, or drop it. */
export function setBeforeSendCB(callback: (report: CrashReport) => void): void {
  applicationStep = callback;
}

function filterAndNumber(report: CrashReport) {
  const isForeign = (text: string) => ignoredTexts.some((ignored) => text.includes(ignored));
  if (isForeign(report.errorClass) || isForeign(report.errorMessage)) {
    report.ignore();
    return;
  }
  applicationStep?.(report);
  if (report.isIgnored()) return;
  sentCount += 1;
  report.metaData.errorNumber = sentCount;
  report.metaData.pageLoadId = pageLoadId;
}

/**
 * The record with each value as JSON text. The text is made when it is read: every action leaves a
 * breadcrumb, some with thousands of numbers, and few are ever sent.
 */
function withJsonTexts(metaData: object): object {
  const texts = {};
  for (const [key, value] of Object.entries(metaData)) {
    Object.defineProperty(texts, key, { enumerable: true, get: () => toJsonText(value) });
  }
  return texts;
}

export function toJsonText(value: unknown): string {
  try {
    return JSON.stringify(value, null, 2);
  } catch {
    return '[[could not stringify]]';
  }
}

/** The host's labels before the site's domain, such as "beta". */
function getReleaseStage(host: string): string {
  const end = `.${site.domain}`;
  const stage = host.endsWith(end) ? host.slice(0, -end.length) : '';
  return stage === '' || stage === 'www' ? 'production' : stage;
}

/** A version-4 UUID. `crypto.randomUUID` is missing on pages that are not served securely. */
export function randomId(): string {
  const digits = Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte, at) => {
    if (at === 6) return 0x40 | (byte & 0x0f);
    return at === 8 ? 0x80 | (byte & 0x3f) : byte;
  });
  const text = digits.map((byte) => byte.toString(16).padStart(2, '0')).join('');
  return text.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}
