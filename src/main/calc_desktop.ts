/**
 * Starts the desktop page: the calculator and what surrounds it, in the language of the visitor,
 * with what the server and the address ask for.
 */
import $ from 'jquery';
import { logPageLoad } from '#analytics/looker';
import { Calculator } from '#api/calculator';
import { IS_ANDROID, IS_CHROME, IS_FIREFOX } from '#browser';
import type { Controller, HeaderAction } from '#calculator-shell/controller';
import { keepFocus } from '#calculator-shell/keep-focus';
import { Modals } from '#calculator-shell/modals';
import { ViewWrapper } from '#calculator-shell/wrapper';
import { get as getConfig } from '#config';
import { init, setBeforeSendCB } from '#crash_reporter';
import { createClient } from '#crash_reporter/client';
import exampleGraphsRaw from '#example_graphs';
import { alert } from '#lib/aria';
import { detectLanguage, fetchLanguage } from '#lib/i18n';
import { type LMRView, mountToNode } from '#lmrview';
import { disableDragDropEvents } from '#main/disable-dragdrop-events';
import { listenForLoginRequests } from '#main/external-login-popup';
import { Graph } from '#main/graph';
import type { GraphsController } from '#main/graphs_controller';
import {
  type DesktopCalculator,
  instantiateTopLevelComponents,
} from '#main/instantiate-top-level-components';
import loadData from '#main/load_data';
import { followPrinting } from '#main/printing';
import { MygraphsWrapper } from '#mygraphs/wrapper';

/** The dialogs that a query parameter opens for a visitor. The first one found wins. */
const accountParameters: [name: string, action: HeaderAction][] = [
  ['create_account', { type: 'show-modal', modal: 'signup', device: 'mouse' }],
  ['login', { type: 'show-modal', modal: 'login' }],
  ['reset_password', { type: 'show-modal', modal: 'recover-password' }],
];

/** The public calculator object, once everything stands. */
export const startUp: Promise<DesktopCalculator> = run();

/**
 * Runs once, when the module loads. The crash reporter comes before the first await, so it is set
 * up for whatever fails later; an error in `startDesktop` rejects `startUp`.
 */
async function run(): Promise<DesktopCalculator> {
  if (!getConfig('testing')) init(createClient);
  const language = detectLanguage();
  // A rejected fetch counts as not loaded. If 'fr' is detected and its texts do not arrive, the
  // page starts in 'en' instead of failing.
  const isLoaded = await fetchLanguage(language).catch(() => false);
  return startDesktop(isLoaded ? language : 'en');
}

/**
 * Runs without a pause from the components to the finished page. User and graph are in place
 * before the views are mounted, and the views before logins are followed.
 */
function startDesktop(language: string): DesktopCalculator {
  const { Calc, userController, graphsController, tourController, headerController } =
    instantiateTopLevelComponents({
      seed: loadData?.seed,
      exampleGraphsRaw,
      calcOptions: { pasteGraphLink: true },
    });
  const { controller } = Calc;
  controller.setCrashReportContext('main-controller');
  const { config } = controller.getGraphSettings();
  // Registered before the language is set below, so that this first change already reaches the
  // document and the title.
  config.observeAndSync('language', () => {
    document.documentElement.lang = config.getProperty('language');
    graphsController.showTitle();
  });
  Calc.updateSettings({ language });
  // The states are read when a report is sent, not now, so they show the history at the time of
  // the crash.
  setBeforeSendCB(({ metaData }) => {
    metaData.states = controller.stateStack.serializeForCrashReport();
  });
  listenForLoginRequests(userController, (key, vars) => controller.s(key, vars));
  if (!getConfig('no_navigation_warning')) warnBeforeLeaving(Calc, graphsController);

  // Comes before `followLogins`, which therefore takes this user as its starting point and does
  // not announce the login.
  if (loadData?.user) userController.completeLogin(loadData.user);
  // A graph from the server wins: `degreeMode` and `latex` count only for a blank start. The latex
  // is set last, after `startInDegrees` has cleared the history.
  if (loadData?.graph) {
    graphsController.loadGraph(Graph.fromAjax(loadData.graph));
  } else {
    graphsController.clearGraph();
    if (getConfig('degreeMode')) startInDegrees(Calc);
    if (loadData?.latex) Calc.setExpression({ latex: loadData.latex });
  }
  // Graphs open with the list.
  if (getConfig('expressionsCollapsed')) Calc.updateSettings({ expressionsCollapsed: true });
  logPageLoad({ userId: userController.getUserId() || undefined, lumaroLang: language });
  tourController.startTourFromUrl();
  // Has to happen before `mountViews`: its render hook drops the query as soon as there is a token
  // and the open dialog is not this one.
  if (userController.getEmailChangeToken()) {
    headerController.dispatch({ type: 'show-modal', modal: 'change-email', device: 'mouse' });
  }

  Object.assign(Calc, mountViews(headerController));
  followLogins(Calc, headerController);
  if (IS_ANDROID && !IS_CHROME && !IS_FIREFOX) {
    headerController.dispatch({ type: 'show-modal', modal: 'unsupported-browser' });
  }
  followAccountParameters(Calc, headerController);
  followPrinting(Calc);
  disableDragDropEvents($(document));
  return Calc;
}

/** The blank graph counts in radians. What the address asks for is no change to save or to undo. */
function startInDegrees(Calc: DesktopCalculator): void {
  Calc.updateSettings({ degreeMode: true });
  Calc.controller.dispatch({ type: 'clear-undoredo-history' });
  Calc.controller.dispatch({ type: 'clear-unsaved-changes' });
}

function warnBeforeLeaving(Calc: DesktopCalculator, graphs: GraphsController): void {
  window.addEventListener('beforeunload', (event) => {
    // Asked at the moment of leaving. Without work to lose the event stays untouched, and the
    // browser leaves without a question.
    if (!graphs.hasWorkToLose()) return;
    event.preventDefault();
    event.returnValue = Calc.controller.s('account-shell-text-confirm-leave');
  });
}

function mountViews(headerController: Controller): Record<string, LMRView> {
  const controller = () => headerController;
  const find = (id: string) => document.getElementById(id)!;
  const views: Record<string, LMRView> = {};
  // Set before the first view is mounted. A render that comes early updates just the views that
  // `views` holds by then.
  headerController.triggerRender = () => {
    keepFocus(() => {
      for (const view of Object.values(views)) view.update();
    });
    const hasToken = headerController.userController.getEmailChangeToken() !== undefined;
    if (hasToken && headerController.getOpenModal() !== 'change-email') dropQuery();
  };
  views.viewWrapper = mountToNode(ViewWrapper, find('lmr-header-container'), { controller });
  views.modalsView = mountToNode(Modals, find('lmr-modal-container'), { controller });
  views.myGraphsWrapper = mountToNode(MygraphsWrapper, find('mygraphs-container'), {
    controller,
    makeAPI: createPreviewCalculator,
  });
  return views;
}

/**
 * From now on: who opens the page sees whether they are logged in. Nobody else finds what the last user
 * did before, in the undo history or behind a notice.
 */
function followLogins({ controller }: DesktopCalculator, { userController, s }: Controller): void {
  // `userId` is empty after a logout, while `lastUserId` still names whoever was there before.
  let userId = userController.getUserId();
  let lastUserId = userId;
  userController.observeEvent('loginChanged', () => {
    const previousId = userId;
    userId = userController.getUserId();
    // If A logs out, the history is cleared; if A returns, it stays; if B comes instead, it is
    // cleared again. A visitor's first login clears nothing, so work begun before it can still be
    // undone.
    if (lastUserId && userId !== lastUserId) {
      // Read before the history is cleared, so that the answer describes the graph and not the
      // clearing.
      const hadChanges = controller.hasUnsavedChanges();
      controller.dispatch({ type: 'clear-undoredo-history' });
      // What is saved stays so without its history.
      if (!hadChanges) controller.dispatch({ type: 'clear-unsaved-changes' });
      controller.dispatch({ type: 'toast/close' });
    }
    lastUserId = userId || lastUserId;
    // A change from A straight to B gets a notice with the new name, shown after the old toast was
    // closed. Other logins and logouts are only announced.
    if (previousId && userId && userId !== previousId) {
      const message = s('account-shell-text-other-user', { name: userController.getFullName() });
      controller.dispatch({ type: 'toast/show', toast: { message, hideAfter: 0 } });
    } else if (previousId || userId) {
      alert(s(`account-shell-text-logged-${userId ? 'in' : 'out'}`));
    }
  });
}

function createPreviewCalculator(element: HTMLElement) {
  return new Calculator(element, {
    settingsMenu: false,
    keypad: false,
    zoomButtons: false,
    branding: false,
    border: false,
    disableScrollFix: true,
    expressions: false,
  });
}

function followAccountParameters({ controller }: DesktopCalculator, header: Controller): void {
  const { search } = window.location;
  // Tests how a parameter name begins: `?login` and `?login=1` both match. With
  // `?login&create_account` the sign-up dialog opens, because the list decides and not the
  // address.
  const found = accountParameters.find(([name]) => new RegExp(`[?&]${name}`).test(search));
  if (!found) return;
  // Done for both branches, so that a reload does not ask again.
  dropQuery();
  if (header.isLoggedIn()) {
    const message = controller.s('account-shell-text-logged-in');
    controller.dispatch({ type: 'toast/show', toast: { message } });
  } else {
    header.dispatch(found[1]);
  }
}

/** Leaves neither secrets nor requests that are done in the address. */
function dropQuery(): void {
  // Replaces the current history entry and keeps its state, without loading anything. The fragment
  // goes too: `/calculator?login#a` becomes `/calculator`.
  window.history.replaceState(window.history.state, '', window.location.pathname);
}
