/** A button that opens the system's choice of picture files. */
import type { FocusLocation } from '#graphing-calc/models/focus';
import { Class } from '#lmrview';
import type GraphingController from '#main/controller';
import { manageFocusHelper } from '#main/manage-focus-helper';

interface ImageUploadProps {
  controller: () => GraphingController;
  ariaLabel: () => string;
  /** The focus location of the button. */
  location?: () => FocusLocation;
  onFileChange: (files: Iterable<File>) => void;
}

/** The children are the face of the button. */
export class ImageUploadView extends Class<ImageUploadProps> {
  private _input!: HTMLInputElement;

  template() {
    const { ariaLabel, controller, location } = this.props;
    const focus = location && manageFocusHelper({ controller: controller(), location: location() });
    return (
      <div
        class="lmr-do-not-blur"
        role="button"
        tabindex="0"
        aria-label={ariaLabel}
        handleevent="true"
        onTap={() => this.newImage()}
        manageFocus={focus && this.const(focus)}
      >
        {this.children}
        <input
          type="file"
          accept="image/*"
          style="display: none"
          didMount={(element) => this.didMountFileInput(element as HTMLInputElement)}
        />
      </div>
    );
  }

  newImage() {
    this._input.click();
  }

  didMountFileInput(input: HTMLInputElement) {
    this._input = input;
    input.addEventListener('change', () => {
      // Emptied, the input also tells of the same file when it is chosen again.
      const files = [...(input.files ?? [])];
      input.value = '';
      this.props.onFileChange(files);
    });
  }
}
