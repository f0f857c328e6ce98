/** The section of graphs that offer nothing but a colour. */
import type { ExpressionModel } from '#graphing-calc/models/expression';
import { isRegression } from '#graphing-calc/models/expression';
import { BaseMenuSection } from './base-menu-section';

export class ColorsOnlyMenu extends BaseMenuSection<ExpressionModel> {
  template() {
    return (
      <div class="lmr-menu-section">{this.renderColorPicker(() => isRegression(this.model))}</div>
    );
  }
}
