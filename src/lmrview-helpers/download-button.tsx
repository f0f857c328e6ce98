/** A link that saves a generated file, such as a picture of the graph. */
import './download-button.css';
import { Class } from '#lmrview';

interface DownloadButtonProps {
  enabled: () => boolean;
  data: () => Blob | undefined;
  filename: () => string;
  text: () => string;
  isBraille?: () => boolean;
  isSvg?: () => boolean;
}

/** Whether links can save what they lead to. */
export function canDownload(): boolean {
  return 'download' in HTMLAnchorElement.prototype;
}

export class DownloadButton extends Class<DownloadButtonProps> {
  /**
   * The object URL the link holds now, undefined while there is no data. The instance owns it and
   * has to revoke it, since the browser otherwise keeps the blob in memory as long as the page
   * lives.
   */
  private _address: string | undefined;

  template() {
    const { enabled, filename, text, isBraille, isSvg } = this.props;
    return (
      <a
        role="button"
        tabindex={() => (enabled() ? 0 : -1)}
        aria-disabled={() => !enabled()}
        class={() => ({
          'lmr-download-button': true,
          'lmr-disabled': !enabled(),
          'lmr-braille-equations': isBraille?.(),
          'lmr-svg-button': isSvg?.(),
        })}
        download={filename}
        // So that Space presses it, too.
        onTap={() => {}}
      >
        <i class="lmr-icon-download" />
        <span>{text}</span>
      </a>
    );
  }

  override didMount() {
    this._renewAddress();
  }

  override didUpdate() {
    this._renewAddress();
  }

  override didUnmount() {
    this._releaseAddress();
  }

  /**
   * Runs after mounting and after each update, whether or not the button is enabled. The old
   * address is revoked before the next is made, so one instance holds at most one at a time.
   */
  private _renewAddress(): void {
    this._releaseAddress();
    const data = this.props.data();
    const link = this.findRootNode();
    if (data) {
      this._address = URL.createObjectURL(data);
      link.setAttribute('href', this._address);
    } else {
      // The old address is revoked by now, so an href left in place would lead nowhere.
      link.removeAttribute('href');
    }
  }

  private _releaseAddress(): void {
    if (this._address) URL.revokeObjectURL(this._address);
    this._address = undefined;
  }
}
