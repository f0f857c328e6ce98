/** The menu for the style of one column of a table. */
import { DragMode } from '#core/lib/dragmode';
import type { TableColumnModel } from '#graphing-calc/models/table';
import { DragMenu } from './drag-menu';
import { LineMenu } from './line-menu';
import { OptionsMenu } from './options-menu';
import { PointsMenu } from './points-menu';

type Section = keyof typeof sectionViews;

/**
 * The keys define Section, so a new entry here also needs its place in getSections and its own
 * case in isSectionOpen, which takes whatever is neither drag nor points for lines.
 */
const sectionViews = { points: PointsMenu, lines: LineMenu, drag: DragMenu };

export class TableOptionsMenuView extends OptionsMenu<TableColumnModel, Section> {
  template() {
    return this.renderMenu('lmr-table-column-menu', (section) => {
      const View = sectionViews[section];
      return <View {...this.getSectionProps(section)} />;
    });
  }

  /** The points of computed columns follow their formula. */
  getSections(): Section[] {
    return this.model.draggable ? ['points', 'lines', 'drag'] : ['points', 'lines'];
  }

  isSectionOpen(section: Section): boolean {
    const { dragMode, lines, points } = this.model;
    // Dragging is stored as a mode, not as a boolean like the other two, so every mode except NONE
    // counts as open.
    if (section === 'drag') return dragMode !== DragMode.NONE;
    return section === 'points' ? points : lines;
  }
}
