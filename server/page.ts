/** The page of the desktop calculator. */
import { randomBytes } from 'node:crypto';

/** What the page starts with; read by the page from an attribute of its body. */
export interface LoadData {
  /** A saved graph to open at once. */
  graph?: unknown;
  /** The user who is logged in. */
  user?: unknown;
  /** One expression for the blank graph. */
  latex?: string;
}

/** The page with a fresh seed, and the policy that lets just its own inline scripts run. */
export function calculatorPage({ commit, loadData }: { commit: string; loadData: LoadData }) {
  const nonce = randomBytes(16).toString('base64');
  const seed = randomBytes(16).toString('hex');
  const data = escapeAttribute(JSON.stringify({ seed, ...loadData }));
  const inline = (script: string) => `<script nonce="${nonce}">${script}</script>`;
  const html = `<!doctype html>
<html class="lmr-calculator-api-container" lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, minimum-scale=1, maximum-scale=1, user-scalable=no">
<meta name="description" content="Type mathematics and see it drawn: an interactive graphing calculator.">
<title>Graphing Calculator</title>
<link rel="icon" href="data:,">
<link rel="stylesheet" href="/assets/calculator_desktop.css?${commit}">
</head>
<body data-load-data="${data}">
<div class="lmr-loading-div-container" role="status">Loading…</div>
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
${inline(`document.querySelectorAll('.lmr-loading-div-container').forEach(function (notice) { notice.hidden = true; });
desktopPage.startUp.then(function (calculator) { window.Calc = calculator; desktopPage.TestBridge.ready(); });`)}
</body>
</html>
`;
  return { html, policy: securityPolicy(nonce) };
}

/**
 * Compiled formulas need 'unsafe-eval', threads start from blob addresses, and views set style
 * attributes. Pictures in graphs come from anywhere.
 */
function securityPolicy(nonce: string): string {
  return [
    `default-src 'self'`,
    `script-src 'self' 'nonce-${nonce}' 'unsafe-eval'`,
    `style-src 'self' 'unsafe-inline'`,
    'worker-src blob:',
    'img-src * data: blob:',
    `font-src 'self' data:`,
    `object-src 'none'`,
    `base-uri 'none'`,
    `form-action 'self'`,
  ].join('; ');
}

function escapeAttribute(text: string): string {
  return text.replace(/&/g, '&amp;').replace(/"/g, '&quot;').replace(/</g, '&lt;');
}
