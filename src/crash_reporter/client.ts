/** Gathers unhandled errors and posts reports to the site's collector, if it has one. */
import type { ClientSettings, CrashClient, CrashReport, ReportOptions } from '#crash_reporter';
import { site } from '#settings';

/** The collector refuses more, in characters. */
const longestReport = 60_000;

export function createClient(settings: ClientSettings): CrashClient {
  const breadcrumbs: object[] = [];

  function notify(error: unknown, { severity = 'warning', metaData }: ReportOptions = {}) {
    if (!site.crashReports) return;
    let ignored = false;
    const { name, message, stack } = error instanceof Error ? error : new Error(String(error));
    const report: CrashReport = {
      errorClass: name,
      errorMessage: message,
      metaData: { ...metaData },
      ignore: () => {
        ignored = true;
      },
      isIgnored: () => ignored,
    };
    settings.beforeSend(report);
    if (ignored) return;
    const { apiKey, appVersion, releaseStage } = settings;
    const body = { apiKey, appVersion, releaseStage, severity, ...report, stack, breadcrumbs };
    let text = JSON.stringify(body);
    if (text.length > longestReport) {
      // Without the graph the report still tells what went wrong.
      const { states: _left, ...metaData } = report.metaData;
      const steps = JSON.parse(JSON.stringify(breadcrumbs, shorten));
      text = JSON.stringify({ ...body, metaData, breadcrumbs: steps });
    }
    // Nobody can be told that a report got lost, and a second report would fail as well.
    fetch(site.crashReports, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: text,
    }).catch(() => {});
  }

  function leaveBreadcrumb(name: string, metaData?: object, type?: string, timestamp?: string) {
    if (!site.crashReports) return;
    breadcrumbs.push({ name, metaData, type, timestamp: timestamp ?? new Date().toISOString() });
    if (breadcrumbs.length > settings.maxBreadcrumbs) breadcrumbs.shift();
  }

  window.addEventListener('error', (event) => {
    notify(event.error ?? event.message, { severity: 'error' });
  });
  return { notify, leaveBreadcrumb };
}

/** Loading a graph is a step that holds the graph as well. */
function shorten(_key: string, value: unknown): unknown {
  return typeof value === 'string' ? value.slice(0, 500) : value;
}
