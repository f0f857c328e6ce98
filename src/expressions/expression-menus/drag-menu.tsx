/** Whether and in which directions a point can be dragged on the graph paper. */
import './drag-menu.css';
import { DragMode } from '#core/lib/dragmode';
import { For } from '#lmrview';
import { CircularIconView } from '../circular-icon-view';
import { BaseMenuSection } from './base-menu-section';

/** How icons and messages call the modes. */
const names: Partial<Record<DragMode, { icon: string; label: string }>> = {
  X: { icon: 'movable-horizontal', label: 'graphing-calculator-narration-drag-mode-x' },
  Y: { icon: 'movable-vertical', label: 'graphing-calculator-narration-drag-mode-y' },
  XY: { icon: 'movable-both', label: 'graphing-calculator-narration-drag-mode-xy' },
};

/**
 * Serves expressions and table columns alike, since `getDragMode` and `setStyle` of the base class
 * tell the two apart. The switch, the buttons and the mark all work on the one drag mode; no state
 * is kept here.
 */
export class DragMenu extends BaseMenuSection {
  template() {
    const { controller } = this;
    return this.renderSection({
      heading: 'graphing-calculator-heading-drag',
      toggle: this.renderToggle('graphing-calculator-narration-menu-drag-enabled', () =>
        this.toggleDragEnabled(),
      ),
      content: () => (
        <div class="lmr-menu-content">
          <For each={() => controller.getUIDragModes()}>
            <div class="lmr-drag-modes" role="radiogroup">
              {(mode: DragMode) => this._renderButton(mode)}
            </div>
          </For>
        </div>
      ),
    });
  }

  private _renderButton(mode: DragMode) {
    // The assertion relies on `getUIDragModes` listing only modes that have an entry in `names`.
    // Another mode would make the destructuring throw, so a new one needs its icon and label there
    // first.
    const { icon, label } = names[mode]!;
    // Marks the mode in effect, which for an expression may differ from the one it asks for.
    const isSelected = () => this.getDragMode() === mode;
    return (
      <div
        class={() => ({ 'lmr-drag-mode': true, 'lmr-disabled': this.isDisabled(mode) })}
        role="radio"
        tabindex={() => (this.isDisabled(mode) ? -1 : 0)}
        aria-label={() => this.controller.s(label)}
        aria-checked={isSelected}
        onTap={() => this.onDragModeSelected(mode)}
      >
        <CircularIconView
          iconType={icon}
          backgroundColor="#000000"
          semiTransparent={() => !isSelected()}
        />
      </div>
    );
  }

  /** The definition of an expression may fix a coordinate; those of a column are plain numbers. */
  isDisabled(mode: DragMode): boolean {
    const { controller, id, model } = this;
    return model.type === 'expression' && !controller.getEnabledDragModesForItem(id).includes(mode);
  }

  onDragModeSelected(mode: DragMode) {
    // A disabled button keeps its tap handler and is merely greyed and taken out of the tab order,
    // so the mode has to be tested again here.
    if (!this.isDisabled(mode)) this.setStyle('dragMode', mode);
  }

  toggleDragEnabled() {
    // Switching on asks for both directions and does not bring back an earlier choice: X, then
    // off, then on gives XY.
    this.setStyle('dragMode', this.getDragMode() === DragMode.NONE ? DragMode.XY : DragMode.NONE);
  }
}
