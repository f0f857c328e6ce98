/** The menu for the style of one column of a table. */
import { DragMode } from '#core/lib/dragmode';
import type { TableColumnModel } from '#graphing-calc/models/table';
import { alert } from '#lib/aria';
import { For } from '#lmrview';
import { ItemPartView } from '../item-part-view';
import { DragMenu } from './drag-menu';
import { LineMenu } from './line-menu';
import { PointsMenu } from './points-menu';

type Section = keyof typeof sectionViews;

const sectionViews = { points: PointsMenu, lines: LineMenu, drag: DragMenu };

export class TableOptionsMenuView extends ItemPartView<TableColumnModel> {
  template() {
    const { s } = this.controller;
    return (
      <div
        class="lmr-table-column-menu lmr-options-menu"
        role="group"
        aria-label={() => s('graphing-calculator-narration-options-menu')}
      >
        <For each={() => this.getSections()}>
          <div class="lmr-menu-sections">{(section: Section) => this._renderSection(section)}</div>
        </For>
        <div class="lmr-triangle" />
      </div>
    );
  }

  override didMount() {
    alert(this.controller.s('graphing-calculator-narration-options-menu-open'));
  }

  override willUnmount() {
    alert(this.controller.s('graphing-calculator-narration-options-menu-closed'));
  }

  private _renderSection(section: Section) {
    const View = sectionViews[section];
    return (
      <View
        controller={this.props.controller}
        model={this.props.model}
        isOpen={() => this.isSectionOpen(section)}
        isFirstOpenSection={() => this.isFirstOpenSection(section)}
      />
    );
  }

  /** The points of computed columns follow their formula. */
  getSections(): Section[] {
    return this.model.draggable ? ['points', 'lines', 'drag'] : ['points', 'lines'];
  }

  isFirstOpenSection(section: Section): boolean {
    return this.getSections().find((candidate) => this.isSectionOpen(candidate)) === section;
  }

  isSectionOpen(section: Section): boolean {
    const { dragMode, lines, points } = this.model;
    if (section === 'drag') return dragMode !== DragMode.NONE;
    return section === 'points' ? points : lines;
  }
}
