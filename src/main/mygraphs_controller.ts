/** The controller of the drawer with the saved graphs: whether it is open, and how it opens a graph. */
import $ from 'jquery';
import { logJSON } from '#analytics/looker';
import type { GraphingCalculator } from '#api/graphing';
import { alert } from '#lib/aria';
import conditionalBlur from '#lib/conditional_blur';
import type { MessageLookup } from '#lib/fluent-bundle-sequence';
import type { Toast } from '#main/controller/actions';
import type { Graph } from '#main/graph';
import type { GraphsController } from '#main/graphs_controller';
import { ObservableModel } from '#observable_model';

/** What is asked of the public calculator object. */
type DrawerCalculator = Pick<GraphingCalculator, 'screenshot'> & {
  _calc: { evaluator: { notifyWhenSynced(callback: () => void): void } };
};

/** How long a graph may compute behind the cover. */
const longestOpening = 6000;

export class MygraphsController extends ObservableModel {
  /** The user asked for recovery drafts since the drawer last opened. */
  recoveryAttempted = false;
  isOpen = false;
  pageLoadTime = Date.now();

  constructor(
    public graphsController: GraphsController,
    public api: DrawerCalculator,
    public s: MessageLookup,
  ) {
    super();
  }

  isMygraphsOpen(): boolean {
    return this.isOpen;
  }

  hasAttemptedRecovery(): boolean {
    return this.recoveryAttempted;
  }

  openMygraphs(action?: { device?: string }) {
    this.recoveryAttempted = false;
    this.isOpen = true;
    document.body.classList.add('resources-open');
    logJSON('user-action::open-my-graphs', { product: this.graphsController.product });
    alert(this.s('account-shell-narration-mygraphs-open-graph'));
    conditionalBlur();
    if (action?.device === 'keyboard') {
      document.querySelector<HTMLElement>('.lmr-action-newblankgraph')?.focus();
    }
    this.triggerEvent('onOpenMygraphs');
  }

  closeMygraphs() {
    this.isOpen = false;
    document.body.classList.remove('resources-open');
  }

  openBlankGraph() {
    this.closeMygraphs();
    this.graphsController.clearGraphByUserAction();
    this.triggerEvent('triggerRender');
  }

  /** The state of the graph must have been fetched. */
  onOpenGraph(graph: Graph) {
    this._logOpening(graph);
    const copy = this.copyGraphWithTranslation(graph);
    const isReadable = this.graphsController.loadGraph(copy);
    this._concludeOpenGraph(copy, isReadable);
  }

  /** Done when the calculator has caught up with the new graph, or after some seconds. */
  openGraphBehindCover(graph: Graph): JQuery.Promise<void> {
    const copy = this.copyGraphWithTranslation(graph);
    const isReadable = this.graphsController.loadGraph(copy);
    const result = $.Deferred<void>();
    result.done(() => this._concludeOpenGraph(copy, isReadable));
    if (this.graphsController.product === 'geometry') {
      result.resolve();
    } else {
      this.api._calc.evaluator.notifyWhenSynced(() => result.resolve());
      setTimeout(() => result.resolve(), longestOpening);
    }
    return result.promise();
  }

  /** The title of an example is the id of a message. */
  copyGraphWithTranslation(graph: Graph): Graph {
    const copy = graph.copy();
    if (copy.example && copy.title) copy.title = this.s(copy.title);
    return copy;
  }

  toast(message: string, opts: Omit<Toast, 'message'> = {}) {
    this.triggerEvent('toast', { message, opts });
  }

  /** A picture of the current graph. */
  getThumbnail(): string {
    return this.api.screenshot({ width: 200, height: 200, targetPixelRatio: 2 });
  }

  private _concludeOpenGraph({ title }: Graph, isReadable: boolean) {
    const graphTitle = title || this.graphsController.getUntitledString();
    if (isReadable) {
      this.toast(this.s('account-shell-text-mygraphs-opened-graph', { graphTitle }), {
        undoCallback: () => this.graphsController.restorePreviousGraph(),
      });
    }
    this.closeMygraphs();
    this.triggerEvent('triggerRender');
  }

  private _logOpening({ example, recovery }: Graph) {
    if (example) return;
    const { product } = this.graphsController;
    const timeSincePageload = Date.now() - this.pageLoadTime;
    if (recovery) {
      const payloadJSON = { action: 'open' };
      logJSON('recovered-graph', { product, timeSincePageload, payloadJSON });
    } else {
      logJSON('user-action::open-saved', { product, timeSincePageload });
    }
  }
}
