/** The menu for the style of a graph: sections that open and close with what the graph shows. */
import { alert } from '#lib/aria';
import { For, type LMRElement, type LMRView } from '#lmrview';
import { ItemPartView } from '../item-part-view';
import type { StyledModel } from './base-menu-section';

/**
 * A subclass names its sections in order and says which are open; the rest is derived from those
 * two answers.
 */
export abstract class OptionsMenu<
  Model extends StyledModel,
  Section extends string,
> extends ItemPartView<Model> {
  abstract getSections(): Section[];
  abstract isSectionOpen(section: Section): boolean;

  /**
   * This alert comes from the aria library and announces the text to screen readers; it is not the
   * browser's dialog.
   */
  override didMount() {
    alert(this.controller.s('graphing-calculator-narration-options-menu-open'));
  }

  override willUnmount() {
    alert(this.controller.s('graphing-calculator-narration-options-menu-closed'));
  }

  isFirstOpenSection(section: Section): boolean {
    // The order of getSections decides. For a hidden point with a label, Points is closed and
    // Label becomes the first open section. With none open, find gives undefined and the result is
    // false for each section.
    return this.getSections().find((candidate) => this.isSectionOpen(candidate)) === section;
  }

  protected renderMenu(
    className: string,
    renderSection: (section: Section) => LMRElement | LMRView,
    more?: LMRElement | LMRView,
  ) {
    return (
      <div
        class={`${className} lmr-options-menu`}
        role="group"
        aria-label={this.say('graphing-calculator-narration-options-menu')}
      >
        <For each={() => this.getSections()}>
          <div class="lmr-menu-sections">{renderSection}</div>
        </For>
        {more}
        <div class="lmr-triangle" />
      </div>
    );
  }

  protected getSectionProps(section: Section) {
    return {
      controller: this.props.controller,
      model: this.props.model,
      // Passed as functions, so a section sees later changes without new props.
      isOpen: () => this.isSectionOpen(section),
      isFirstOpenSection: () => this.isFirstOpenSection(section),
    };
  }
}
