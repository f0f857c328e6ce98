/**
 * Every address, key and credential, with defaults that work offline.
 *
 * Environment variables override them: SITE_SUPPORT_MAIL the `supportMail` of `site`, PORT the
 * `port` of `server`. The build hands the variables that begin with SITE_ to the browser; those of
 * `server` never leave the server.
 */

/** Put in place by the build of browser programs; absent in Node. */
declare const SITE_ENVIRONMENT: Record<string, string> | undefined;

type Environment = Record<string, string | undefined>;

const environment: Environment =
  typeof SITE_ENVIRONMENT === 'undefined' ? (globalThis.process?.env ?? {}) : SITE_ENVIRONMENT;

/** What the pages know. */
export const site = overridden('SITE_', {
  /** The domain whose hosts count as this site. */
  domain: 'calculator.example.org',
  /** Where saved graphs live: links to it can be pasted, and "open on web" posts to it. */
  address: 'https://calculator.example.org',
  /** Hosts of the site that take no language parameter, separated by blanks. */
  serviceHosts:
    'help.calculator.example.org status.calculator.example.org cdn.calculator.example.org',
  previewHost: 'preview.calculator.example.org',
  previewFeedback: 'mailto:preview@calculator.example.org',
  supportMail: 'support@calculator.example.org',
  accessibilityMail: 'accessibility@calculator.example.org',
  /** Reports of crashes and of use are posted here; nothing is sent while empty. */
  crashReports: '',
  crashReportKey: '',
  usageEvents: '',
  /** Help articles and the user guide: the name of the article or the language is appended. */
  helpArticles: 'https://help.calculator.example.org/articles/',
  userGuide: 'https://help.calculator.example.org/guide/',
  /** The program of the evaluation threads, for bundles that do not carry it as text. */
  workerProgram: '/assets/generated/combined/toplevel/worker.js',
});

/** What only the server knows. */
export const server = overridden('', {
  host: '127.0.0.1',
  port: '8080',
  /** One folder holds everything that the server keeps. */
  data: 'data',
  /** The address under which visitors reach the server; taken from the port while empty. */
  baseAddress: '',
});

function overridden<T extends Record<string, string>>(
  prefix: string,
  defaults: T,
): Record<keyof T, string> {
  const entries = Object.entries(defaults).map(([name, value]) => {
    const variable = prefix + name.replace(/[A-Z]/g, '_$&').toUpperCase();
    return [name, environment[variable] ?? value];
  });
  return Object.fromEntries(entries);
}
