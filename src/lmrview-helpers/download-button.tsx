/** A link that saves a generated file, such as a picture of the graph. */
import './download-button.css';
import { IS_IE, IS_SAFARI } from '#browser';
import { Class } from '#lmrview';
import type { TapEvent } from '#touchtracking';

interface DownloadButtonProps {
  enabled: () => boolean;
  data: () => Blob | undefined;
  filename: () => string;
  text: () => string;
  isBraille?: () => boolean;
  isSvg?: () => boolean;
}

/** Old browsers save a blob by an operation of their own. */
type SavingNavigator = Navigator & { msSaveOrOpenBlob?(blob: Blob, filename: string): void };

export function canDownload(): boolean {
  return canDownloadDirectly() || 'msSaveOrOpenBlob' in navigator;
}

function canDownloadDirectly(): boolean {
  const version = Number(/Version\/(\d+)/.exec(navigator.userAgent)?.[1] ?? Infinity);
  return !IS_IE && !(IS_SAFARI && version < 11) && 'download' in document.createElement('a');
}

export class DownloadButton extends Class<DownloadButtonProps> {
  private _isDirect!: boolean;
  private _address: string | undefined;

  override init() {
    this._isDirect = canDownloadDirectly();
  }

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
        download={() => (this._isDirect ? filename() : undefined)}
        onTap={(event) => this._save(event)}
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

  private _renewAddress(): void {
    this._releaseAddress();
    const data = this._isDirect ? this.props.data() : undefined;
    const link = this.findRootNode();
    if (data) {
      this._address = URL.createObjectURL(data);
      link.setAttribute('href', this._address);
    } else {
      link.removeAttribute('href');
    }
  }

  private _releaseAddress(): void {
    if (this._address) URL.revokeObjectURL(this._address);
    this._address = undefined;
  }

  private _save(event: TapEvent): void {
    const { msSaveOrOpenBlob } = navigator as SavingNavigator;
    const data = this._isDirect ? undefined : this.props.data();
    if (!msSaveOrOpenBlob || !data) return;
    msSaveOrOpenBlob.call(navigator, data, this.props.filename());
    event.preventDefault();
  }
}
