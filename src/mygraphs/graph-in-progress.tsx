/** The drawer's row for the graph that the calculator shows, with a live picture of it. */
import { Class } from '#lmrview';
import { SaveBtn, type SaveBtnProps } from './save-btn';

/**
 * Takes over what SaveBtn needs except its tap handler, because this row has two ways to save and
 * hands simpleSave to the button itself.
 */
interface GraphInProgressProps extends Omit<SaveBtnProps, 'onTap'> {
  getTitle: () => string;
  getDisplayDate: () => string;
  isOpen: () => boolean;
  getThumbnail: () => string;
  wasCurrentGraphEverSaved: () => boolean;
  simpleSave: () => void;
  openSaveDialog: () => void;
}

export class GraphInProgress extends Class<GraphInProgressProps> {
  /** A picture costs a whole drawing of the graph paper. */
  override shouldUpdate() {
    // While the drawer is closed this is false, which also holds back the title and status of the
    // row, not just the picture.
    return this.props.isOpen();
  }

  template() {
    const { getTitle, getThumbnail, simpleSave, openSaveDialog, s } = this.props;
    // These stay uncalled here and go on to SaveBtn as functions, so the button reads the state
    // itself.
    const { didGraphChange, isSaving, didSaveRecentlySucceed, didSaveRecentlyFail } = this.props;
    return (
      <div class="graph-link-container graph-in-progress">
        <div
          class="graph-link lmr-action-preview-graph"
          role="link"
          aria-label={() => s('account-shell-button-mygraphs-save')}
          onTap={openSaveDialog}
        >
          <img class="lmr-thumb" src={getThumbnail} alt="" />
          <div class="lmr-graph-texts">
            <div class="lmr-graph-title">{getTitle}</div>
            <div class="lmr-subtitle lmr-save-status">{() => this._getStatus()}</div>
          </div>
        </div>
        <SaveBtn
          didGraphChange={didGraphChange}
          isSaving={isSaving}
          didSaveRecentlySucceed={didSaveRecentlySucceed}
          didSaveRecentlyFail={didSaveRecentlyFail}
          onTap={simpleSave}
          s={s}
        />
      </div>
    );
  }

  /**
   * The order of the tests matters: an unchanged graph reports no unsaved changes even if it was
   * never saved. A changed graph counts as unsaved if it has no earlier save, and otherwise shows
   * the date of the last one.
   */
  private _getStatus(): string {
    const { didGraphChange, wasCurrentGraphEverSaved, getDisplayDate, s } = this.props;
    if (!didGraphChange()) return s('account-shell-label-mygraphs-no-unsaved-changes');
    if (!wasCurrentGraphEverSaved()) return s('account-shell-label-mygraphs-unsaved-graph');
    return s('account-shell-label-mygraphs-last-saved', { date: getDisplayDate() });
  }
}
