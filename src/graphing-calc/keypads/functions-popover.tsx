/** The keys that find no room on the keypad itself, on four tabs. It closes after one key. */
import './functions-popover.css';
import { isOffered } from '#core/math/frameGraphing';
import { functionMenu } from '#core/math/parsenode/builtinfunction';
import type { KeyStyle } from '#keypad/btn';
import { Keypad } from '#keypad/keypad';
import { type KeyName, view, views } from '#keypad/keys';
import { For, If, SwitchUnion } from '#lmrview';
import type { KeypadFunctionsTab } from '#main/controller/actions';
import { site } from '#settings';
import { LMRViewGraphing } from './lmrview-graphing';

/** Lower calculators have no room above the keys; in pixels. */
const LEAST_HEIGHT = 525;

/**
 * Draws the tab headings and, below them, the keys of the tab that the controller has selected. It
 * looks for the functions key in the parent of its own root to place itself by it, so it has to be
 * mounted where that parent contains the key.
 */
export class FunctionsPopover extends LMRViewGraphing {
  template() {
    // Asked anew for the class and for the place, which must agree: a grapher 524 pixels high puts
    // the popover to the left of its key, one of 525 above it.
    const isLow = () => this.controller.computeMajorLayout().grapher.height < LEAST_HEIGHT;
    return (
      <div
        class={() => `lmr-functions-popover lmr-popover ${isLow() ? 'lmr-left' : 'lmr-top'}`}
        beside={() => ({
          control: this.findRootNode().parentElement!.querySelector('[lmr-command=functions]'),
          place: isLow() ? 'w' : 'nw',
        })}
      >
        <div class="lmr-popover-interior">
          <div class="lmr-popover-header">
            {this.renderHeading('trig')}
            {this.renderHeading('stats')}
            <If predicate={() => this.controller.areDistributionsEnabled()}>
              {() => this.renderHeading('dist')}
            </If>
            {this.renderHeading('misc')}
          </div>
          <div class="lmr-interior-buttons">
            {SwitchUnion(() => this.controller.getKeypadFunctionsTab(), {
              // Only this tab asks for the taller style, which it keeps up to 18 keys.
              trig: () => this.renderKeys('trig', 'popover'),
              stats: () => this.renderKeys('stats'),
              dist: () => this.renderDistributions(),
              misc: () => this.renderKeys('misc'),
            })}
          </div>
        </div>
        <div class="lmr-arrow" />
      </div>
    );
  }

  /**
   * A heading only dispatches its tab. The selected class and the keys below both follow from the
   * controller's answer, so they cannot differ.
   */
  private renderHeading(tab: KeypadFunctionsTab) {
    return (
      <span
        role="button"
        class={() => ({
          'lmr-heading': true,
          'lmr-selected': this.controller.getKeypadFunctionsTab() === tab,
        })}
        lmr-command={`${tab}Tab`}
        onTap={() => this.dispatch({ type: 'keypad/set-functions-tab', tab })}
      >
        {() => this.s(`graphing-calculator-button-functions-menu-${tab}`)}
      </span>
    );
  }

  /** Keys three to a line, without those that the calculator's options rule out. */
  private renderKeys(part: MenuPart, usualStyle: KeyStyle = 'popover-short') {
    const offered = () => keysOf(part).filter((key) => this.isKeyOffered(key));
    // With a seventh line the keys must be lower, and still lower with an eighth.
    const count = offered().length;
    // Six lines of three hold 18 keys. So 18 keep the usual style, 19 to 21 take popover-short,
    // and 22 or more, such as 23, take popover-very-short.
    const style = count > 21 ? 'popover-very-short' : count > 18 ? 'popover-short' : usualStyle;
    return (
      <Keypad controller={this.props.controller}>
        <For each={offered}>
          <div class="lmr-popover-keys">{(name: KeyName) => view(this, name, { style })}</div>
        </For>
      </Keypad>
    );
  }

  /**
   * Tells whether the options allow a key. It is asked for the keys that keysOf inserts as well as
   * for the functions.
   */
  private isKeyOffered(key: KeyName): boolean {
    const { controller } = this;
    const restrictedFunctions = controller.areFunctionsRestricted();
    // These two need both restricted functions and geometry functions forced on; either option
    // alone leaves them out. This is decided before isOffered is asked, and it takes the misc tab
    // from 21 keys to 23.
    if (key === 'distance' || key === 'midpoint') {
      return restrictedFunctions && controller.areGeometryFunctionsForceEnabled();
    }
    const distributions = controller.areDistributionsEnabled();
    return isOffered(key, { restrictedFunctions, distributions });
  }

  /**
   * The keys are not filtered by isKeyOffered here, since the heading that leads to this tab shows
   * only while distributions are enabled.
   */
  private renderDistributions() {
    const style = 'popover-short';
    return (
      <Keypad controller={this.props.controller}>
        <div class="lmr-popover-keys">
          {this.renderSectionHeading('visualizations', 'visualizations')}
          {views(this, keysOf('plots'), { style })}
          {this.renderSectionHeading('distributions', 'distributions#distributions')}
          {views(this, keysOf('distributions'), { style })}
          <div class="lmr-popover-section-separator" />
          {views(this, keysOf('probabilities'), { style })}
        </div>
      </Keypad>
    );
  }

  /**
   * The article is appended to the address of the help pages and may end in an anchor, as in
   * distributions#distributions. The link holds nothing but an icon, so its aria-label is what a
   * screen reader can say.
   */
  private renderSectionHeading(section: 'visualizations' | 'distributions', article: string) {
    return (
      <div class="lmr-section-heading">
        {() => this.s(`graphing-calculator-heading-dist-tab-${section}`)}
        <a
          href={site.helpArticles + article}
          target="_blank"
          rel="noopener"
          aria-label={() => this.s(`graphing-calculator-narration-dist-tab-${section}`)}
        >
          <i class="lmr-icon-question-sign" />
        </a>
      </div>
    );
  }
}

/**
 * Taken from the menu itself, so a part that is not in it does not compile.
 */
type MenuPart = keyof typeof functionMenu;

/** The keys that are no functions, by the function before them. */
const otherKeys: Partial<Record<KeyName, KeyName[]>> = {
  sign: ['%'],
  ln: ['nthroot'],
  log: ['loga', 'ddx', 'int', 'sum', 'prod'],
  cdf: ['inversecdf'],
};

/**
 * Lists a part of the menu in the order of its entries, which is the order on the screen.
 * Reordering functionMenu therefore moves the keys.
 */
function keysOf(part: MenuPart): KeyName[] {
  const functions = Object.keys(functionMenu[part]) as KeyName[];
  // An extra key follows its function: log becomes log, loga, ddx, int, sum, prod. If the function
  // is not in this part, its extra keys are missing too.
  return functions.flatMap((name) => [name, ...(otherKeys[name] ?? [])]);
}
