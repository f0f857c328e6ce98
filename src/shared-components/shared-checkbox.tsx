import './shared-checkbox.css';
import { Checkbox } from '#lmrview-helpers/checkbox';

/** A check box for long statements. */
export class SharedCheckbox extends Checkbox {
  protected override get _prefix() {
    return 'lmr-shared';
  }
}
