/** The keys that find no room on the keypad itself, on four tabs. It closes after one key. */
import './functions-popover.css';
import '#styles/popover.css';
import type { KeyStyle } from '#keypad/btn';
import { Keypad } from '#keypad/keypad';
import { type KeyName, view, views } from '#keypad/keys';
import { For, If, SwitchUnion } from '#lmrview';
import type GraphingController from '#main/controller';
import type { KeypadFunctionsTab } from '#main/controller/actions';
import { site } from '#settings';
import { LMRViewGraphing } from './lmrview-graphing';

export class FunctionsPopover extends LMRViewGraphing {
  template() {
    const { controller } = this.props;
    return (
      <div class="lmr-functions-popover lmr-popover lmr-top">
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
              trig: () => <TrigTabKeypad controller={controller} />,
              stats: () => <StatsTabKeypad controller={controller} />,
              dist: () => <DistributionsTabKeypad controller={controller} />,
              misc: () => <MiscTabKeypad controller={controller} />,
            })}
          </div>
        </div>
        <div class="lmr-arrow" />
      </div>
    );
  }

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
}

/** Each line has a function, its inverse and its hyperbolic form. */
const trigKeys: KeyName[][] = [
  ['sin', 'arcsin', 'sinh'],
  ['cos', 'arccos', 'cosh'],
  ['tan', 'arctan', 'tanh'],
  ['csc', 'arccsc', 'csch'],
  ['sec', 'arcsec', 'sech'],
  ['cot', 'arccot', 'coth'],
];
const statsKeys: KeyName[][] = [
  ['total', 'length', 'mean'],
  ['median', 'min', 'max'],
  ['quartile', 'quantile', 'stdev'],
  ['stdevp', 'mad', 'var'],
  ['cov', 'corr', 'spearman'],
  ['nCr', 'nPr', 'stats'],
  ['ttest', 'tscore', 'ittest'],
];
const miscKeys: KeyName[][] = [
  ['join', 'sort', 'shuffle'],
  ['lcm', 'gcd', 'mod'],
  ['ceil', 'floor', 'round'],
  ['sign', '%', 'exp'],
  ['ln', 'nthroot', 'polygon'],
  ['log', 'loga', 'ddx'],
  ['int', 'sum', 'prod'],
  ['distance', 'midpoint'],
];

const unrestrictedKeys = new Set<KeyName>([...trigKeys.slice(3).flat(), 'mad', 'cov']);
const distributionKeys = new Set<KeyName>(['ttest', 'tscore', 'ittest']);
const geometryKeys = new Set<KeyName>(['distance', 'midpoint']);

function isOffered(controller: GraphingController, key: KeyName): boolean {
  if (unrestrictedKeys.has(key)) return !controller.areFunctionsRestricted();
  if (distributionKeys.has(key)) return controller.areDistributionsEnabled();
  return !geometryKeys.has(key) || areGeometryKeysOffered(controller);
}

function areGeometryKeysOffered(controller: GraphingController): boolean {
  return controller.areFunctionsRestricted() && controller.areGeometryFunctionsForceEnabled();
}

/** Keys three to a line, without those that the calculator's options rule out. */
abstract class TabKeypad extends LMRViewGraphing {
  protected abstract getLines(): KeyName[][];

  protected getStyle(): KeyStyle {
    return 'popover-short';
  }

  template() {
    const keys = this.getLines().flat();
    const style = this.getStyle();
    return (
      <Keypad controller={this.props.controller}>
        <For each={() => keys.filter((key) => isOffered(this.controller, key))}>
          <div class="lmr-popover-keys">{(name: KeyName) => view(this, name, { style })}</div>
        </For>
      </Keypad>
    );
  }
}

class TrigTabKeypad extends TabKeypad {
  protected getLines() {
    return trigKeys;
  }

  protected override getStyle(): KeyStyle {
    return 'popover';
  }
}

class StatsTabKeypad extends TabKeypad {
  protected getLines() {
    return statsKeys;
  }
}

class MiscTabKeypad extends TabKeypad {
  protected getLines() {
    return miscKeys;
  }

  /** With one more line the keys must be lower. */
  protected override getStyle(): KeyStyle {
    return areGeometryKeysOffered(this.controller) ? 'popover-very-short' : 'popover-short';
  }
}

class DistributionsTabKeypad extends LMRViewGraphing {
  template() {
    const style = 'popover-short';
    return (
      <Keypad controller={this.props.controller}>
        <div class="lmr-popover-keys">
          {this.renderSectionHeading('visualizations', 'visualizations')}
          {views(this, ['histogram', 'dotplot', 'boxplot'], { style })}
          {this.renderSectionHeading('distributions', 'distributions#distributions')}
          {views(this, ['normaldist', 'tdist', 'poissondist', 'binomialdist'], { style })}
          {view(this, 'uniformdist', { style })}
          <div class="lmr-popover-section-separator" />
          {views(this, ['pdf', 'cdf', 'inversecdf', 'random'], { style })}
        </div>
      </Keypad>
    );
  }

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
