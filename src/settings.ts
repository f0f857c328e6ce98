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

/** Of the server that the script came from; empty on the pages of that server. */
const scriptOrigin = /* @__PURE__ */ findForeignOrigin();

/** Where this site is: the server of the script, else that of the page. An app opens files of its own. */
const ownAddress = /* @__PURE__ */ findOwnAddress();

/** What the pages know. */
export const site = /* @__PURE__ */ overridden('SITE_', {
  /** The domain whose hosts count as this site: links to their saved graphs can be pasted. */
  domain: /* @__PURE__ */ new URL(ownAddress).hostname.replace(/^www\./, ''),
  /** Where saved graphs live: "open on web" posts to it. */
  address: ownAddress,
  /** The server of accounts and saved graphs; the page's own origin while empty. */
  serverAddress: '',
  /** The host of saved states and thumbnails; the page's own origin while empty. */
  graphFiles: '',
  /** Hosts of the site whose links never get the interface language added, separated by blanks. */
  serviceHosts: 'help.lumaro.example status.lumaro.example blog.lumaro.example',
  /** The host that shows features before their release. */
  previewHost: 'preview.lumaro.example',
  previewFeedback: 'mailto:accessibility@lumaro.example',
  supportMail: 'support@lumaro.example',
  accessibilityMail: 'accessibility@lumaro.example',
  /**
   * Reports of crashes and of use are posted here; nothing is sent while empty. The site's own
   * server appends them to files.
   */
  crashReports: '/api/v1/reports/crashes',
  crashReportKey: '',
  usageEvents: '/api/v1/reports/usage',
  /** Only the pages of this host report their use. */
  productionHost: 'www.lumaro.example',
  /** Pages of the site itself. */
  maintenanceHelp: '/maintenance',
  brailleHelp: '/accessibility#braille',
  /** The code of the examples, "nemeth" or "ueb", is appended as the query. */
  brailleExamples: '/braille-examples',
  /** A small table that visitors copy into the calculator during a guided tour. */
  sampleData: '/sample-data',
  gettingStarted: 'https://help.lumaro.example/getting-started',
  videoTutorials: 'https://help.lumaro.example/videos',
  helpCenter: 'https://help.lumaro.example/',
  /** The page of the Chrome browser in the app store of Android. */
  chromeForAndroid: 'https://play.google.com/store/apps/details?id=com.android.chrome',
  /** Where help articles stand; the name of the article is appended. */
  helpArticles: 'https://help.lumaro.example/articles/',
  /** The article on the art contest; "-" and the name of a language are appended if it has its own. */
  contestArticle: 'https://blog.lumaro.example/articles/art-contest-launch',
  /** The form for entries of others; LANGUAGE is replaced by the name of a language or "default". */
  contestForm: 'https://forms.lumaro.example/art-contest/LANGUAGE',
  /** The names of two fields of that form, which links fill in. */
  contestFormCountry: 'country',
  contestFormGraph: 'graph',
  /** The user guide; LANGUAGE is replaced by the code of a language that has one. */
  userGuide: 'https://help.lumaro.example/LANGUAGE/user-guide',
  /** The program of the evaluation threads, for bundles that do not carry it as text. */
  workerProgram: '/assets/generated/combined/toplevel/worker.js',
});

/** What only the server knows. */
export const server = /* @__PURE__ */ overridden('', {
  host: '127.0.0.1',
  port: '8080',
  /** One folder holds everything that the server keeps. */
  data: 'data',
  /** The address under which visitors reach the server; taken from the port while empty. */
  baseAddress: '',
  /**
   * The header in which a proxy in front of the server names the visitor's network address, as its
   * last entry.
   */
  clientAddressHeader: '',
  /** An address such as smtps://user:password@host; while empty each message becomes a file. */
  mailServer: '',
  mailSender: 'Lumaro <no-reply@lumaro.example>',
  /**
   * Signing in through another site is offered once its credentials are here. That site asks where it
   * sends people back to: /drive_api/calculator/callback for Google, /apple_api/calculator/callback for
   * Apple.
   */
  googleIssuer: 'https://accounts.google.com',
  googleClientId: '',
  googleClientSecret: '',
  appleIssuer: 'https://appleid.apple.com',
  appleClientId: '',
  appleTeamId: '',
  appleKeyId: '',
  /** The private key in PEM form. */
  appleKey: '',
});

function findForeignOrigin(): string {
  const { document, location } = globalThis;
  if (!document) return '';
  const script = document.currentScript as HTMLScriptElement | null;
  // A module does not know its element, but the place of an error names the file.
  const address = script
    ? script.src
    : (/https?:[^\s()]+/.exec(new Error().stack ?? '')?.[0] ?? '');
  const origin = /^https?:/.test(address) ? new URL(address).origin : '';
  return origin === location.origin ? '' : origin;
}

function findOwnAddress(): string {
  const { protocol = '', origin = '' } = globalThis.location ?? {};
  const pageAddress = protocol.startsWith('http') ? origin : (environment.BASE_ADDRESS ?? '');
  const address = scriptOrigin || pageAddress;
  return /^https?:\/\/[^/]/.test(address) ? address : 'https://www.lumaro.example';
}

/** In a page of someone else, an address without a host would lead to their server. */
export function toOwnServer(address: string): string {
  return /^\/(?!\/)/.test(address) ? scriptOrigin + address : address;
}

function overridden<T extends Record<string, string>>(
  prefix: string,
  defaults: T,
): Record<keyof T, string> {
  const entries = Object.entries(defaults).map(([name, value]) => {
    const variable = prefix + name.replace(/[A-Z]/g, '_$&').toUpperCase();
    return [name, toOwnServer(environment[variable] ?? value)];
  });
  return Object.fromEntries(entries);
}
