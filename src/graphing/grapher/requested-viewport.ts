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
  /** Whether the axes are to stay square in that viewport. */
  squareAxes!: boolean;
  private _viewport!: ViewportState;
  /** A gesture has not settled yet. */
  private _isWaiting = false;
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
    this.squareAxes = this._grapher.settings.squareAxes;
  }

  commitSoon() {
    this._isWaiting = true;
    this._commit(this._grapher.getCurrentViewport(), this._token);
  }

  cancelCommit() {
    this._isWaiting = false;
    this._commit.cancel();
  }

  /** Takes the gesture as settled, for undo, which takes back the last one. */
  settle() {
    this._grapher.viewportController.finishZoom();
    const viewport = this._grapher.getCurrentViewport();
    if (this._isWaiting && this._isNew(viewport)) this.set(viewport);
    this.cancelCommit();
  }

  private _commit = debounce((viewport: ViewportState, token: number) => {
    this._isWaiting = false;
    if (token !== this._token || !this._isNew(viewport)) return;
    const { controller } = this._grapher;
    controller.dispatch({ type: 'commit-user-requested-viewport', viewport });
  }, COMMIT_DELAY);

  /** Equal scales alone may make the paper show more than the user asked for. */
  private _isNew(viewport: ViewportState): boolean {
    const grapher = this._grapher;
    const shown = grapher.computeConcreteViewport(Viewport.fromObject(this._viewport));
    const isSame = this.squareAxes === grapher.settings.squareAxes && shown.looksLike(viewport);
    return !grapher.isDragging && !isSame;
  }
}
