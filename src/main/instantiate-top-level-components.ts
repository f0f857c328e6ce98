/** Makes the calculator of the desktop page and the controllers around it, and links them. */
import { Calculator } from '#api/calculator';
import { IS_MOBILE } from '#browser';
import { Controller } from '#calculator-shell/controller';
import { all as getAllFlags } from '#config';
import * as List from '#graphing-calc/models/list';
import { limitScrollOnDocument } from '#ipad.scrollfix';
import type { Toast } from '#main/controller/actions';
import GlobalHotkeys from '#main/globalhotkeys';
import { GraphsController } from '#main/graphs_controller';
import LanguageController from '#main/language_controller';
import { MygraphsController } from '#main/mygraphs_controller';
import { UserController } from '#main/user_controller';
import { TourController } from '#tours/tour_controller';

/**
 * Undefined until instantiateTopLevelComponents has run, so code that reads them earlier must
 * allow for that.
 */
declare global {
  var tourController: TourController | undefined;
  var headerController: Controller | undefined;
}

interface TopLevelOptions {
  seed: string | undefined;
  /** JSON text. */
  exampleGraphsRaw: string;
  /** Options of the calculator that differ from those of the page. */
  calcOptions?: object;
  onCalcReady?: () => void;
}

/** The public calculator object, with what the page adds. */
export type DesktopCalculator = ReturnType<typeof createCalculator>;

/**
 * Builds the parts in order of dependence: the calculator first, then the language and the user,
 * then the graphs that need all three, and the header last, because it receives the others. Events
 * and trigger functions link them afterwards, so the controllers of graphs need not know the
 * header.
 */
export function instantiateTopLevelComponents(options: TopLevelOptions) {
  const Calc = createCalculator(options);
  const { controller } = Calc;
  const tourController = new TourController(Calc);
  globalThis.tourController = tourController;
  const languageController = new LanguageController(Calc);
  // These can be taken off the object because they are arrow functions in fields and keep their
  // this. As ordinary methods they would lose it here.
  const { s, raw, unpack, getLanguage } = languageController;
  const userController = new UserController();
  // Malformed text in exampleGraphsRaw makes JSON.parse throw at this point, and neither the
  // header nor the links below come into being.
  const graphsController = new GraphsController({
    api: Calc,
    getWork,
    s,
    getLanguage,
    // Asked anew at each call, so a user who logs in or out later is noticed.
    getUserId: () => userController.getUserId(),
    examplesJSON: JSON.parse(options.exampleGraphsRaw),
    randomSeed: options.seed,
    product: 'graphing',
  });
  const mygraphsController = new MygraphsController(graphsController, Calc, s);

  const showToast = (toast: Toast) => controller.dispatch({ type: 'toast/show', toast });
  // Neither of these shows notices itself. Both send an event, and the calculator displays it. The
  // options are spread after the message, so a message among them would win.
  for (const source of [graphsController, mygraphsController]) {
    source.observeEvent('toast', (_name, { message, opts }) => showToast({ message, ...opts }));
  }
  graphsController.observeEvent('onClearGraph', () => Calc.focusFirstExpression());
  graphsController.observeEvent('clearUnsavedChanges', () =>
    controller.dispatch({ type: 'clear-unsaved-changes' }),
  );
  graphsController.observeEvent('clearUndoRedo', () =>
    controller.dispatch({ type: 'clear-undoredo-history' }),
  );
  // The function stands below the return statement, which works because function declarations are
  // hoisted.
  controller.triggerEasterEgg = openHiddenExample;
  controller.triggerImportGraph = (state, title) => graphsController.importGraph(state, title);

  const headerController = new Controller({
    userController,
    graphsController,
    tourController,
    languageController,
    mygraphsController,
    api: Calc,
    s,
    raw,
    unpack,
    getLanguage,
    product: 'graphing',
  });
  // Comes after the header is made, because the callback uses headerController.
  renderWhenUnsavedChangesTurn();
  // Without the expressions flag, the calculator gets no trigger for clearing the graph and the
  // drawer event is not observed.
  if (getAllFlags().expressions) {
    controller.triggerClearGraph = () => graphsController.clearGraphByUserAction();
    Calc.observeEvent('openDrawer', () => headerController.dispatch({ type: 'open-mygraphs' }));
  }
  // Receives the hotkeys of the calculator as well as both controllers, so it can be made only
  // once the header exists.
  const globalHotkeys = new GlobalHotkeys(controller, headerController, Calc._calc.instanceHotkeys);
  Object.assign(Calc._calc, { globalHotkeys });
  controller.setCanShowKeyboardShortcuts(true);
  Calc.observeEvent('showHotkeysModal', () =>
    headerController.dispatch({ type: 'show-modal', modal: 'hotkeys', device: 'keyboard' }),
  );
  Object.assign(globalThis, { userController, headerController });
  return { Calc, userController, graphsController, tourController, headerController };

  /** As the undo history sees it. */
  function getWork(): object {
    // A zoom or a drag of the paper becomes a step only after a while: it must not count as later work.
    controller.grapher!.settleUserRequestedViewport();
    controller.dispatch({ type: 'render' });
    const graph = controller.grapher!.getUndoRedoState();
    // Each call gives a new object. Two results can be told apart only by comparing their parts,
    // never by identity.
    return { graph, items: List.getUndoRedoDiffState(controller.listModel) };
  }

  // Renders the header only when the answer flips, not at each change. If successive notifications
  // find false, true, true, false, it renders at the second and at the fourth.
  function renderWhenUnsavedChangesTurn(): void {
    let hadChanges = false;
    controller.subToChanges(() => {
      const hasChanges = controller.hasUnsavedChanges();
      if (hasChanges === hadChanges) return;
      hadChanges = hasChanges;
      headerController.triggerRender();
    });
  }

  /** Some words, typed as an expression, open an example that no list shows. */
  function openHiddenExample(word: string): void {
    // Gives an empty list for a word without examples, and then nothing happens.
    const examples = graphsController.getEasterEggGraphs(word);
    if (examples.length === 0) return;
    // Random numbers stay below 1, so the index stays within the list: with 3 examples, 0.5 gives
    // floor(1.5) = 1, and 0.99 gives 2.
    const graph = examples[Math.floor(Math.random() * examples.length)];
    const message = word === 'virivadado' ? 'virivadado-loading' : 'loading';
    showToast({ message: s(`account-shell-label-${message}`), hideAfter: 0, toastStyle: 'cover' });
    // The cover is up before loading begins. If loading fails it has to be closed here, or it
    // would stay over the calculator.
    graphsController
      .loadGraphImmediately(graph)
      .done(() => mygraphsController.openGraphBehindCover(graph))
      .fail(() => controller.dispatch({ type: 'toast/close' }));
  }
}

function createCalculator({ calcOptions, onCalcReady }: TopLevelOptions) {
  const flags = getAllFlags();
  // Limits scrolling for the whole document. The calculator below is given disableScrollFix: true
  // whatever the flag says, so the flag decides about this call alone.
  if (!flags.disableScrollFix) limitScrollOnDocument();
  // Later entries win: the page's fixed options override the flags, and calcOptions overrides
  // both. A calcOptions of { border: true } therefore brings the border back.
  const calculator = new Calculator(
    document.getElementById('graph-container')!,
    {
      ...flags,
      redrawSlowly: !IS_MOBILE,
      border: false,
      disableScrollFix: true,
      showHamburger: true,
      ...calcOptions,
    },
    onCalcReady,
  );
  // Extends the calculator itself and returns the same object. DesktopCalculator is derived from
  // this return type, so what is added here appears there too.
  return Object.assign(calculator, {
    hasUnsavedChanges: () => calculator.controller.hasUnsavedChanges(),
  });
}
