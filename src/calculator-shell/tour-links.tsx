/** The guided tours, as the help menu lists them. */
import './tour-links.css';
import { Class } from '#lmrview';
import { allTours, type TourEntry } from '#tours/all_tours';
import type { HeaderController } from './controller';

/**
 * Keeps the order of allTours and leaves out the tours marked hideInHelp; the list is worked out
 * when the view is built.
 */
export class TourLinks extends Class<{ controller: () => HeaderController }> {
  template() {
    const entries = [...allTours.values()].filter(({ hideInHelp }) => !hideInHelp);
    return (
      <div
        class="lmr-popover-content lmr-tours-content"
        role="group"
        aria-label={() => this.props.controller().s('account-shell-heading-tours')}
      >
        {entries.map((entry) => (
          <TourLink controller={this.props.controller} entry={entry} />
        ))}
      </div>
    );
  }
}

interface TourLinkProps {
  controller: () => HeaderController;
  entry: () => TourEntry;
}

/**
 * A real link with a tap handler on top, and shouldPopupTour(name) picks between them. If it is
 * true, the handler returns and the browser follows the href to a new page; if false, the tour
 * starts here. The handler asks at the moment of the tap, not when the link is drawn.
 */
class TourLink extends Class<TourLinkProps> {
  template() {
    const controller = this.props.controller();
    const { name, titleKey } = this.props.entry();
    return (
      <a
        class="lmr-feature"
        href={`/calculator?tour=${name}`}
        target="_blank"
        ignoreRealClick={() => !controller.tourController.shouldPopupTour(name)}
        onTap={(event) => {
          // A graph that must not be disturbed stays: the link opens the tour on a new page.
          if (controller.tourController.shouldPopupTour(name)) return;
          // Without this the browser would open the new page as well.
          event.preventDefault();
          controller.dispatch({ type: 'toggle-menu', payload: 'none' });
          controller.tourController.startTour(name, 'help');
        }}
        rel="noopener"
      >
        <span class={`lmr-thumb lmr-${name}`} />
        {() => controller.s(titleKey)}
      </a>
    );
  }
}
