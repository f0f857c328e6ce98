/** The page of the desktop calculator, and the small one that other sites show in a frame. */
import { randomBytes } from 'node:crypto';
import { html, raw } from 'hono/html';
import type { LoadData } from '#main/load_data';
import { site } from '#settings';
import { pageIcon } from './brand';
import type { OpenedGraph } from './graphs';
import type { Speaker } from './messages';
import { type Piece, readFile } from './pieces';

export interface Page {
  pieces: Piece[];
  /** The content security policy, which lets just the page's own inline scripts run. */
  policy: string;
}

const defaultTitle = 'Lumaro | Graphing Calculator';
const connections = [
  `'self'`,
  // Pasted links to saved graphs.
  `${site.domain}:*`,
  `*.${site.domain}:*`,
  ...[site.graphFiles, site.serverAddress, site.crashReports, site.usageEvents]
    .filter((address) => URL.canParse(address))
    .map((address) => new URL(address).origin),
].join(' ');

/** Stands for the state of the graph until the page is sent. Nobody can guess it. */
const STATE = randomBytes(16).toString('hex');

/** The page with a fresh seed. Until it has its own texts, the server speaks for it. */
export function calculatorPage(
  commit: string,
  { lang, say }: Speaker,
  loadData: Omit<LoadData, 'seed' | 'graph'>,
  graph?: OpenedGraph,
): Page {
  const nonce = createNonce();
  const data = {
    seed: randomBytes(16).toString('hex'),
    ...loadData,
    graph: graph && { ...graph.record, state: STATE },
  };
  const inline = (script: string) => html`<script nonce="${nonce}">${raw(script)}</script>`;
  const page = html`<!doctype html>
<html class="lmr-calculator-api-container" lang="${lang}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<meta name="description" content="Type mathematics and see it drawn: an interactive graphing calculator.">
<title>${graph?.record.title || defaultTitle}</title>
${pageIcon}
<link rel="stylesheet" href="/assets/calculator_desktop.css?${commit}">
</head>
<body data-load-data='${raw(escapeForAttribute(JSON.stringify(data)))}'>
<div class="lmr-loading-div-container" role="status" dir="auto">${say('account-shell-label-loading')}</div>
<div class="lmr-sliding-interior">
<div id="lmr-header-container"></div>
<div id="graph-container"></div>
</div>
<div id="mygraphs-container"></div>
<div id="lmr-modal-container"></div>
${inline(`try { window.onerror = window.top.onerror; } catch (error) {}
window.Lumaro = window.Lumaro || {}; Lumaro.config = {}; Lumaro.commit = '${commit}';`)}
${inline('window.console = window.console || {}; console.log = console.log || function () {};')}
${inline(`if (location.protocol === 'file:') history.pushState = history.replaceState = function () {};`)}
<script src="/assets/calculator_desktop.js?${commit}"></script>
${inline(`var notice = document.querySelector('.lmr-loading-div-container');
if (window.desktopPage) {
  desktopPage.startUp.finally(function () { notice.hidden = true; })
    .then(function (calculator) { window.Calc = calculator; desktopPage.TestBridge.ready(); });
} else {
  notice.classList.add('lmr-not-loaded');
  notice.textContent = ${JSON.stringify(say('calculator-not-loaded'))};
}`)}
</body>
</html>
`;
  const quote = (text: string) => escapeForAttribute(JSON.stringify(text).slice(1, -1));
  return {
    pieces: fillIn(page, graph, quote),
    policy: `${getPolicy(nonce)}; frame-ancestors 'none'`,
  };
}

/** One graph without the rest of the site. Its logo leads to the graph's own page. */
export function embeddedPage(commit: string, graph: OpenedGraph): Page {
  const nonce = createNonce();
  const page = html`<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${graph.record.title || defaultTitle}</title>
${pageIcon}
<style>html, body, #calculator { height: 100%; margin: 0; }</style>
</head>
<body>
<div id="calculator" data-state='${STATE}'></div>
<script nonce="${nonce}">${raw(`var iframeEmbedBrandingLink = location.href.split('?')[0];`)}</script>
<script src="/api/calculator.js?${commit}"></script>
<script nonce="${nonce}">${raw(`var element = document.getElementById('calculator');
var Calc = Lumaro.GraphingCalculator(element, { expressionsCollapsed: true, border: false });
var state = element.getAttribute('data-state');
Calc.setState(state);
Calc.setDefaultState(state);`)}</script>
</body>
</html>
`;
  // Any page may show it. A rule for all ancestors would leave out files on a disk and sandboxes.
  return { pieces: fillIn(page, graph, escapeForAttribute), policy: getPolicy(nonce) };
}

function createNonce() {
  return randomBytes(16).toString('base64');
}

/**
 * Compiled formulas need 'unsafe-eval', threads start from blob addresses, and views set style
 * attributes. Pictures in graphs come from anywhere.
 */
function getPolicy(nonce: string): string {
  return [
    `default-src 'self'`,
    `script-src 'self' 'nonce-${nonce}' 'unsafe-eval'`,
    `style-src 'self' 'unsafe-inline'`,
    'worker-src blob:',
    // The bridge to the app around the page calls it through the address of a frame.
    'frame-src lumaro:',
    'img-src * data: blob:',
    `font-src 'self' data:`,
    `connect-src ${connections}`,
    `object-src 'none'`,
    `base-uri 'none'`,
    `form-action 'self'`,
  ].join('; ');
}

/** For single quotes. JSON has escapes of its own for all that HTML would read. */
function escapeForAttribute(json: string): string {
  return json.replace(/[<>&']/g, (sign) => `\\u00${sign.charCodeAt(0).toString(16)}`);
}

function fillIn(
  page: ReturnType<typeof html>,
  graph: OpenedGraph | undefined,
  escapeState: (text: string) => string,
): Piece[] {
  const [start, end = ''] = String(page).split(STATE);
  if (!graph) return [start];
  return [start, readFile(graph.state.path, escapeState), end];
}
