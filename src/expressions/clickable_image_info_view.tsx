/** What a click on an image does, and the pictures that it shows under the pointer. */
import './clickable_image_info_view.css';
import type { ImageModel } from '#graphing-calc/models/image';
import { Tooltip } from '#lib/tooltip';
import { SwitchUnion } from '#lmrview';
import { CircularIconView } from './circular-icon-view';
import { ClickableInfoView } from './clickable_info_view';
import { ImageUploadView } from './image-upload-view';
import { ItemPartView } from './item-part-view';

/**
 * Both words are built into action names and message keys, such as `set-hovered-image`, and cannot
 * be renamed here alone.
 */
type Kind = 'hovered' | 'depressed';
type Status = 'loading' | 'background' | 'hidden';

/**
 * A chosen file goes to the upload callback of the settings, its address goes into the model by an
 * action, and the button reads it from there. Only the pending state lives in the view, separately
 * for each of the two pictures.
 */
export class ClickableImageInfoView extends ItemPartView<ImageModel> {
  /** The pictures that are being turned into addresses. */
  private _uploading!: Set<Kind>;

  override init() {
    super.init();
    this._uploading = new Set();
  }

  template() {
    const { controller, model } = this.props;
    return (
      <div
        class="lmr-clickable-image-info lmr-do-blur lmr-indent-in-folder"
        tapboundary="true"
        handleevent="true"
      >
        <ClickableInfoView controller={controller} model={model} />
        <div
          class="lmr-clickable-image-info-view"
          role="group"
          aria-label={() =>
            this.controller.s('graphing-calculator-narration-clickable-image-options')
          }
        >
          {this._renderPicture('hovered', 'Hovered:')}
          {this._renderPicture('depressed', 'Depressed:')}
        </div>
      </div>
    );
  }

  private _renderPicture(kind: Kind, heading: string) {
    const tooltip = () => this.tooltip(kind);
    // One face for each status. Only "background" is given the address, so the old picture does
    // not show behind the spinner while it is being replaced.
    const renderFace = (status: Status) => () => (
      <CircularIconView
        iconType={status}
        backgroundImage={() => (status === 'background' ? this._getAddress(kind) : undefined)}
      />
    );
    return [
      <div role="heading" aria-level="2" class="lmr-clickable-image-label">
        {heading}
      </div>,
      <Tooltip tooltip={tooltip} gravity="s">
        <ImageUploadView
          controller={this.props.controller}
          ariaLabel={tooltip}
          onFileChange={(files) => this.updateImage(kind, files)}
        >
          {SwitchUnion(() => this._getStatus(kind), {
            loading: renderFace('loading'),
            background: renderFace('background'),
            hidden: renderFace('hidden'),
          })}
        </ImageUploadView>
      </Tooltip>,
    ];
  }

  private _getStatus(kind: Kind): Status {
    // Has to come first: while a picture is being replaced the model still holds the old address,
    // and the spinner would not appear otherwise.
    if (this._uploading.has(kind)) return 'loading';
    return this._getAddress(kind) === '' ? 'hidden' : 'background';
  }

  private _getAddress(kind: Kind): string {
    const { hoveredImage, depressedImage } = this.model.clickableInfo;
    return kind === 'hovered' ? hoveredImage : depressedImage;
  }

  tooltip(kind: Kind): string {
    // Follows the model and not the upload, so a first picture is still labelled "add" while it
    // loads.
    const verb = this._getAddress(kind) === '' ? 'add' : 'change';
    return this.controller.s(`graphing-calculator-label-${verb}-${kind}-image-tooltip`);
  }

  /** A failed upload leaves the picture from before. */
  updateImage(kind: Kind, files: Iterable<File>) {
    const [file] = files;
    // An empty choice ends here, before the button is marked as loading. Of several files only the
    // first is used.
    if (!file) return;
    const { config } = this.controller.getGraphSettings();
    // Marked before the callback is called, since one that answers at once would otherwise clear
    // the mark before it was set, and the spinner would stay.
    this._uploading.add(kind);
    this._refresh();
    config.getProperty('imageUploadCallback')(file, (error, url) => {
      // Cleared before the dispatch, so that an update caused by the new address no longer finds
      // the picture loading.
      this._uploading.delete(kind);
      if (!error && url) {
        this.controller.dispatch({ type: `set-${kind}-image`, id: this.model.id, url });
      } else {
        this._refresh();
      }
    });
  }

  private _refresh() {
    // The answer may arrive after the view is gone. An address is then still stored in the model,
    // but there is nothing left to update.
    if (this._isMounted) this.update();
  }
}
