/**
 * The viewport that the user last asked for, which undo brings back. The paper may show another:
 * more of an axis for equal scales, or what a gesture has just led to.
 */
import type { ViewportState } from '#core/graphing-calc/json/state';
import deepCopy from '#core/lib/deepCopy';
import { debounce } from '#lib/debounce';
import type { Grapher } from '../grapher';
import { Viewport } from '../viewport';

/** A gesture has settled after so many milliseconds. */
const COMMIT_DELAY = 1000;

export class RequestedViewport {
  private _viewport!: ViewportState;
  /** Rises with every request, which outdates the commits that wait. */
  private _token = 0;

  constructor(
    private readonly _grapher: Grapher,
    viewport: ViewportState,
  ) {
    this.set(viewport);
  }

  get(): ViewportState {
    return this._viewport;
  }

  set(viewport: ViewportState) {
    this._token += 1;
    this._viewport = deepCopy(viewport);
  }

  /** Each settled gesture becomes one undo step. */
  commitSoon() {
    this._commit(this._grapher.getCurrentViewport(), this._token);
  }

  cancelCommit() {
    this._commit.cancel();
  }

  private _commit = debounce((viewport: ViewportState, token: number) => {
    const grapher = this._grapher;
    if (grapher.isDragging || token !== this._token) return;
    const shown = grapher.computeConcreteViewport(Viewport.fromObject(this._viewport));
    if (shown.equals(viewport)) return;
    grapher.controller.dispatch({ type: 'commit-user-requested-viewport', viewport });
  }, COMMIT_DELAY);
}
