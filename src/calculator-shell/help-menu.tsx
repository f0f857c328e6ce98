/*
 * Fills the shared menu frame with tours, resources and feedback, in that order. The first heading
 * goes to Menu as its title, while the other two are drawn here between the parts and kept from
 * screen readers. The feedback heading has the same mobile class as FeedbackLinks, so that heading
 * and form hide together.
 */
import './help.css';
import { Class } from '#lmrview';
import type { Controller } from './controller';
import { FeedbackLinks } from './feedback-links';
import { Menu } from './menu';
import { ResourceLinks } from './resource-links';
import { TourLinks } from './tour-links';

/** Tours, pages that help, and a way to write to the people behind the site. */
export class HelpMenu extends Class<{ controller: () => Controller }> {
  template() {
    const { controller } = this.props;
    const { s } = controller();
    return (
      <Menu
        controller={controller}
        type="help"
        title={() => s('account-shell-heading-tours')}
        label={() => s('account-shell-label-help-menu')}
      >
        <TourLinks controller={controller} />
        <div class="lmr-popover-title" aria-hidden="true">
          {() => s('account-shell-heading-resources')}
        </div>
        <ResourceLinks controller={controller} />
        <div class="lmr-popover-title lmr-interior-title lmr-hide-on-mobile" aria-hidden="true">
          {() => s('account-shell-heading-feedback')}
        </div>
        <FeedbackLinks controller={controller} />
      </Menu>
    );
  }
}
