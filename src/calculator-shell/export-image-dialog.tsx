/**
 * The dialog that exports the graph as a picture, or as braille for an embosser.
 *
 * A hidden calculator with a copy of the graph takes the pictures, so that the chosen line thickness
 * never touches the one on the page. Every choice makes the pictures out of date; each update of the
 * dialog then asks for new ones, once.
 */
import '#styles/spinner.css';
import '#styles/toggle-option.css';
import './export-image-dialog.css';
import { Calculator } from '#api/calculator';
import { IS_MOBILE } from '#browser';
import { get as getConfig } from '#config';
import dataUriToBlob from '#lib/data-uri-to-blob';
import { getBrailleEquationsGraphing } from '#lib/export-braille-equations';
import svgStringToBlob from '#lib/svg-string-to-blob';
import { Class, If, IfElse } from '#lmrview';
import { canDownload, DownloadButton } from '#lmrview-helpers/download-button';
import { site } from '#settings';
import { Localize } from '#shared/lmrviews/localize';
import type { HeaderController } from './controller';
import { applyThickness, isBrailleSize, sizes, type Thickness } from './export-image-dialog/sizes';
import { toWorksheetSVG } from './export-image-dialog/worksheet-svg';
import ExportImageSizeOptions from './export-image-size-options';
import { Modal } from './modal';

export { sizes };

/** The longest side of the preview, in pixels. */
const previewSize = 400;
/** How much larger than its dots the image for an embosser shows, by the start of its name. */
const brailleZoom = { etc: 2, vpm: 1.5 };
/**
 * Keyed by the size names of the embossers and put into the printing instructions. An embosser
 * size without an entry here would leave the paper size there undefined.
 */
const paperSizes: Record<string, string> = {
  etc8: '8.5 x 11.0',
  etc11: '11.5 x 11.0',
  vpmax8: '8.5 x 11',
  vpmax11: '11.5 x 11',
};

/**
 * Works as a loop: a choice raises _choice and updates the dialog, willUpdate asks the hidden
 * calculator for pictures, and their callbacks store the results and update again. That second
 * update asks for nothing, because _requestedChoice has caught up with _choice.
 */
export default class ExportImageDialog extends Class<{ controller: () => HeaderController }> {
  controller!: HeaderController;
  size!: string;
  thickness!: Thickness;
  brailleMode!: 'nemeth' | 'ueb';
  showDownloadButton!: boolean;
  /** The pictures are out of date. */
  pngDirty!: boolean;
  /**
   * Separate from pngDirty because the two pictures arrive in callbacks of their own. It stays
   * true for embosser sizes, for which no SVG is made.
   */
  svgDirty!: boolean;
  /** A preview has arrived. */
  loaded!: boolean;
  svgDropdownOpen!: boolean;
  /**
   * Undefined until its host node is mounted; until then no pictures are asked for.
   */
  calculator: InstanceType<typeof Calculator> | undefined;
  previewDataURL: string | undefined;
  /**
   * Holds the same picture as previewDataURL, as a file for the download. The earlier picture
   * stays here while a new one is made, so pngDirty has to be asked whether it is current.
   */
  previewBlob: Blob | undefined;
  svgBlob: Blob | undefined;
  brailleBlob: Blob | undefined;

  /** Counts what was chosen; only pictures of the latest choice are kept. */
  private _choice!: number;
  /**
   * The choice for which pictures were last asked.
   */
  private _requestedChoice!: number;
  /**
   * Set together with the picture, so that the old preview keeps its own shape while the next one
   * is being made.
   */
  private _imageStyle!: Record<string, string>;

  override init() {
    this.controller = this.props.controller();
    this.size = 'medium_square';
    this.thickness = 'thin';
    // Takes over the braille code in use on the page; without one, the export still needs a code
    // and starts with Nemeth.
    const mode = this.controller.api.controller.getBrailleMode();
    this.brailleMode = mode === 'none' ? 'nemeth' : mode;
    this.showDownloadButton = canDownload();
    this.pngDirty = true;
    this.svgDirty = true;
    this.loaded = false;
    this.svgDropdownOpen = false;
    this._choice = 0;
    // Lies below the first choice number, 0, so that even the first choice counts as not yet asked
    // for.
    this._requestedChoice = -1;
    this._imageStyle = {};
  }

  /**
   * The host of the hidden calculator stands outside the conditional parts, so one calculator
   * serves the dialog from mounting to unmounting, whichever options are showing.
   */
  template() {
    return (
      <Modal controller={this.props.controller}>
        <div id="export-image-dialog">
          <h1 id="lmr-dialog-title">{this._text('heading-export-graph')}</h1>
          <div
            class="lmr-offscreen-calculator"
            aria-hidden="true"
            didMount={(node) => this._makeCalculator(node)}
            willUnmount={() => this.calculator?.destroy()}
          />
          <div class="lmr-columns">
            {this._renderPreview()}
            <div class="lmr-export-options">
              <h2>{this._text('heading-export-size')}</h2>
              <ExportImageSizeOptions
                controller={this.props.controller}
                selectedSize={() => this.size}
                selectSize={(size) => this._choose({ size })}
              />
              {IfElse(() => this._isBraille(), {
                // Line thickness plays no part in embosser pictures, which are asked for with the
                // embosser and the braille code alone, so one set of options replaces the other.
                true: () => this._renderBrailleOptions(),
                false: () => this._renderThickness(),
              })}
              {this.showDownloadButton ? this._renderDownloads() : this._renderInstructions()}
            </div>
          </div>
        </div>
      </Modal>
    );
  }

  /**
   * Runs before every update, also those caused by an arriving picture. Pictures are asked for
   * once per choice, but the braille text is made anew each time, so it already fits a new braille
   * code when the update ends.
   */
  override willUpdate() {
    this._refreshPictures();
    if (!this._isBraille()) return;
    // This is the page's calculator, not the hidden copy.
    const { controller } = this.controller.api;
    const equations = getBrailleEquationsGraphing(controller, this.brailleMode);
    this.brailleBlob = new Blob([equations], { type: 'text/plain' });
  }

  // The content

  private _text(id: string, getVars?: () => Record<string, string | number>) {
    // Returns a function, so that the text and its variables are read again at each update instead
    // of being fixed when the template is built.
    return () => this.controller.s(`account-shell-${id}`, getVars?.());
  }

  /**
   * Once a preview has arrived, loaded stays true, so the old picture remains under the loading
   * message. The zoom is hidden meanwhile, because it is computed from the newly chosen size and
   * would not fit the old picture. A width of 1200 gives 400 / 1200, or 33%; a width of 160 would
   * give 250% and is capped at 100.
   */
  private _renderPreview() {
    return (
      <div class={() => ({ 'lmr-graph-preview': true, 'lmr-preview-loading': this.pngDirty })}>
        <If predicate={() => this.loaded}>
          {() => (
            <img
              class="lmr-graph-image"
              src={() => this.previewDataURL}
              style={() => this._imageStyle}
              alt={this._text('narration-graph-preview')}
            />
          )}
        </If>
        <If predicate={() => this.pngDirty}>
          {() => (
            <div class="lmr-loading-message">
              <div class="lmr-spinner" />
              {this._text('label-loading')}
            </div>
          )}
        </If>
        <If predicate={() => !this.pngDirty && !this._isBraille()}>
          {() => (
            <div class="lmr-zoom-percentage">
              {this._text('label-zoom', () => ({
                value: Math.min(100, Math.round((100 * previewSize) / sizes[this.size].width)),
              }))}
            </div>
          )}
        </If>
      </div>
    );
  }

  private _renderThickness() {
    return (
      <div>
        <h2>{this._text('heading-line-thickness')}</h2>
        <div
          class="lmr-button-group"
          role="group"
          aria-label={this._text('heading-line-thickness')}
        >
          {(['thin', 'medium', 'thick'] as const).map((thickness) =>
            this._renderChoice({ thickness }, `button-line-${thickness}`),
          )}
        </div>
      </div>
    );
  }

  private _renderBrailleOptions() {
    // A function, because the user can go from one embosser to another while these options stay on
    // the page. Any name that does not start with etc counts as vpmax, which holds as long as
    // embosser sizes come from these two families. The result becomes part of the text keys, as in
    // text-embossing-etc-save.
    const family = () => (this.size.startsWith('etc') ? 'etc' : 'vpmax');
    return (
      <div class="braille-container">
        <h2>{this._text('heading-braille-mode')}</h2>
        <div class="lmr-button-group" role="group" aria-label={this._text('heading-braille-mode')}>
          {(['nemeth', 'ueb'] as const).map((brailleMode) =>
            this._renderChoice({ brailleMode }, `button-braille-${brailleMode}`),
          )}
        </div>
        <div class="braille-instructions">
          <h2>{this._text('heading-embossing-instructions')}</h2>
          <ol>
            <li>{() => this._text(`text-embossing-${family()}-save`)()}</li>
            <li>
              {() =>
                this._text(`text-embossing-${family()}-print`, () => ({
                  size: paperSizes[this.size],
                }))()
              }
            </li>
          </ol>
        </div>
        <div class="lmr-feedback-link">
          <Localize
            i18n={() => this.controller}
            key="graphing-calculator-text-export-braille-email-accessibility"
          >
            Feedback? Email{' '}
            <a class="blue-link" href={`mailto:${site.accessibilityMail}`}>
              {Localize.variable('email', () => site.accessibilityMail)}
            </a>
            .
          </Localize>
        </div>
      </div>
    );
  }

  /**
   * The choice must hold exactly one field, since only its first entry is compared. For {
   * thickness: 'thick' } the button shows as pressed while this.thickness is 'thick', and a tap
   * hands the same object to _choose, which assigns it.
   */
  private _renderChoice(choice: Choice, label: string) {
    const [[name, value]] = Object.entries(choice);
    const isChosen = () => this[name as keyof Choice] === value;
    return (
      <div
        class={() => ({ 'lmr-toggle-option': true, 'lmr-selected': isChosen() })}
        role="button"
        tabindex="0"
        aria-pressed={() => (isChosen() ? 'true' : 'false')}
        onTap={() => this._choose(choice)}
      >
        {this._text(label)}
      </div>
    );
  }

  /**
   * Takes the place of the download buttons where canDownload said no when the dialog opened.
   * Embosser sizes get nothing here, as their options bring instructions of their own.
   */
  private _renderInstructions() {
    return (
      <If predicate={() => !this._isBraille()}>
        {() => (
          <div class="lmr-download-not-enabled-notice">
            <h2>{this._text('heading-download-instructions')}</h2>
            {this._text('text-download-instructions')}
          </div>
        )}
      </If>
    );
  }

  /**
   * The buttons get functions for their data, so they can reach the blob of the latest picture.
   * The braille text is ready before the image, yet its button also waits for pngDirty, so both
   * become available together.
   */
  private _renderDownloads() {
    return (
      <div class="lmr-downloads">
        <div
          class={() => ({
            'lmr-download-button-group': true,
            'lmr-download-button-group-singleton': this._isBraille(),
          })}
          role="group"
          aria-label={this._text('narration-image-download')}
        >
          <DownloadButton
            data={() => this.previewBlob}
            enabled={() => !this.pngDirty}
            filename="lumaro-graph.png"
            text={this._text('button-download-png')}
          />
          <If predicate={() => !this._isBraille()}>{() => this._renderSvgButton()}</If>
        </div>
        <If predicate={() => this._isBraille() && !IS_MOBILE}>
          {() => (
            <DownloadButton
              data={() => this.brailleBlob}
              enabled={() => !this.pngDirty}
              filename="lumaro-equations.brl"
              text={this._text('button-download-braille')}
              isBraille={true}
            />
          )}
        </If>
        <If predicate={() => this.svgDropdownOpen}>{() => this._renderSvgPopover()}</If>
      </div>
    );
  }

  /**
   * Opens the popover with the SVG download instead of downloading by itself. Its look follows
   * svgDirty, as the SVG may arrive before or after the PNG.
   */
  private _renderSvgButton() {
    return (
      <div
        class={() => ({
          'lmr-svg-dropdown': true,
          'lmr-button': true,
          'lmr-disabled': this.svgDirty,
        })}
        role="button"
        tabindex={() => (this.svgDirty ? -1 : 0)}
        aria-disabled={() => (this.svgDirty ? 'true' : 'false')}
        aria-expanded={() => (this.svgDropdownOpen ? 'true' : 'false')}
        aria-label={this._text('button-svg-options')}
        onTap={() => this._setDropdownOpen(!this.svgDropdownOpen)}
      >
        <i class="lmr-icon-caret-down" aria-hidden="true" />
      </div>
    );
  }

  /**
   * The popover finds its anchor by the class lmr-svg-dropdown, so that name has to match the one
   * in _renderSvgButton.
   */
  private _renderSvgPopover() {
    return (
      <div
        class="lmr-svg-popover lmr-popover lmr-top"
        beside={() => ({
          control: document.querySelector('.lmr-svg-dropdown'),
          place: 'nw',
          // Sets the state instead of toggling it, so a repeated call leaves the popover closed.
          close: () => this._setDropdownOpen(false),
        })}
      >
        <div class="lmr-popover-interior">
          <DownloadButton
            data={() => this.svgBlob}
            enabled={() => !this.svgDirty}
            filename="lumaro-graph.svg"
            text={this._text('button-download-svg')}
            isSvg={true}
          />
          <span class="lmr-beta-tag">{this._text('label-beta')}</span>
        </div>
        <div class="lmr-arrow" />
      </div>
    );
  }

  /**
   * Updates the dialog without raising _choice, so opening the popover makes no new pictures.
   */
  private _setDropdownOpen(isOpen: boolean) {
    this.svgDropdownOpen = isOpen;
    this._refresh();
  }

  // Choices

  private _isBraille(): boolean {
    return isBrailleSize(this.size);
  }

  /**
   * Tapping the option that is already chosen counts as a new choice too and makes the pictures
   * again.
   */
  private _choose(choice: Choice) {
    Object.assign(this, choice);
    // Reads the size just assigned, so it has to follow the assignment. The SVG button disappears
    // for embosser sizes, and an open popover would lose its anchor.
    if (this._isBraille()) this.svgDropdownOpen = false;
    this._markDirty();
  }

  /**
   * Raising the number is what makes callbacks of earlier choices worthless. It has to happen
   * before the update, since willUpdate compares it with _requestedChoice to decide whether to
   * ask.
   */
  private _markDirty() {
    this._choice++;
    this.pngDirty = true;
    this.svgDirty = true;
    this._refresh();
  }

  /**
   * Callbacks of the calculator can come after the dialog has closed, when there is nothing left
   * to update.
   */
  private _refresh() {
    if (this._isMounted) this.update();
  }

  // The pictures

  private _makeCalculator(host: HTMLElement) {
    this.calculator = new Calculator(host, {
      expressions: false,
      keypad: false,
      settingsMenu: false,
      zoomButtons: false,
      branding: false,
      border: false,
      enableTabindex: false,
      // Every picture shows the same moment of what plays.
      pauseWhenOffscreen: true,
    });
    // Starts a new choice when the evaluator reports back, which drops any picture asked for
    // before and asks again. Nothing else in this method updates the dialog, so the first pictures
    // depend on it.
    this.calculator._calc.evaluator.notifyWhenSynced(() => this._markDirty());
    // Copied once, when the dialog opens. Later edits on the page do not reach the pictures,
    // whereas the visible bounds are read from the page at each request.
    this.calculator.setState(this.controller.api.getState());
  }

  /**
   * Asks for the pictures of the current choice, at most once. The choice is kept in a local
   * constant that each callback hands back, so a late picture can be told from a current one.
   */
  private _refreshPictures() {
    const { calculator, size, thickness, brailleMode, _choice: choice } = this;
    if (!calculator || choice === this._requestedChoice) return;
    // Has to be noted before asking. Otherwise the update after each arriving picture would ask
    // for the next one, without end.
    this._requestedChoice = choice;
    if (this._isBraille()) {
      const braille = { embosserModel: size, brailleMode };
      // No SVG is asked for here, so svgDirty stays true until another size is chosen and its SVG
      // arrives.
      calculator.asyncScreenshot({ braille }, (picture) => this._takePng(picture, choice));
      return;
    }
    const { graphSettings } = calculator._calc;
    // Changes the hidden calculator's settings, so it has to come before both screenshots for them
    // to show the chosen thickness.
    applyThickness(graphSettings, thickness, size);
    const { width, height } = sizes[size];
    const options = {
      width,
      height,
      // All that the page shows. The dialog's own calculator has another shape.
      mathBounds: this.controller.api.graphpaperBounds.mathCoordinates,
      mode: graphSettings.squareAxes ? 'contain' : 'stretch',
      preserveAxisNumbers: true,
      showLabels: true,
    } as const;
    // At this ratio a size of 400 by 400 gives a file of 800 by 800 pixels.
    calculator.asyncScreenshot({ ...options, targetPixelRatio: 2 }, (picture) =>
      this._takePng(picture, choice),
    );
    // Read once, so that the pixel ratio of the request and the later conversion in the callback
    // always agree.
    const isWorksheet = Boolean(getConfig('worksheetSVG'));
    calculator.asyncScreenshot(
      { ...options, svg: true, targetPixelRatio: isWorksheet ? 1 : 2 },
      (svg) => this._takeSvg(isWorksheet ? toWorksheetSVG(svg) : svg, choice),
    );
  }

  private _takePng(address: string, choice: number) {
    // Something else was chosen in the meantime. The flag stays up, and the picture of the later
    // choice will lower it.
    if (choice !== this._choice) return;
    this.previewDataURL = address;
    this.previewBlob = dataUriToBlob(address);
    // this.size is still the size of this picture, because every change of size also raises
    // _choice and would have ended the method above.
    this._imageStyle = computeImageStyle(this.size);
    this.pngDirty = false;
    this.loaded = true;
    this._refresh();
  }

  /**
   * Works like _takePng but leaves the preview alone, so the two may arrive in either order.
   */
  private _takeSvg(svg: string, choice: number) {
    if (choice !== this._choice) return;
    this.svgBlob = svgStringToBlob(svg);
    this.svgDirty = false;
    this._refresh();
  }
}

/**
 * The keys must be names of the dialog's own fields: _choose assigns them to the dialog and
 * _renderChoice reads them back by name.
 */
type Choice = Partial<Pick<ExportImageDialog, 'size' | 'thickness' | 'brailleMode'>>;

/**
 * Fits the picture into the preview by its width and keeps its proportions. The zoom comes after
 * the limit, so an embosser image 132 dots wide shows at 264 pixels.
 */
function computeImageStyle(name: string): Record<string, string> {
  const size = sizes[name];
  // The first three letters pick the zoom: etc11 gives etc and 2, vpmax8 gives vpm and 1.5.
  // Another family of embossers needs its own entry in brailleZoom, or the sizes become NaN.
  const zoom = isBrailleSize(name) ? brailleZoom[name.slice(0, 3) as keyof typeof brailleZoom] : 1;
  // Smaller pictures are not enlarged: a width of 160 stays 160, while 1200 shrinks to 400.
  const width = Math.min(size.width, previewSize);
  const height = (size.height / size.width) * width;
  return { width: `${width * zoom}px`, height: `${height * zoom}px` };
}
