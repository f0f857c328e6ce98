/** Two buttons that step through the speeds at which a slider can play. */
import { DEFAULT_SLIDER_PERIOD } from '#core/graphing-calc/json/expression';
import type { ExpressionModel } from '#graphing-calc/models/expression';
import { alert } from '#lib/aria';
import { ItemPartView } from './item-part-view';

/** As multiples of the default speed. */
const speeds = [0.05, 0.1, 0.15, 0.2, 0.35, 0.5, 0.75, 1, 1.5, 2, 3.5, 5, 7.5, 10, 15, 20];

/**
 * The model stores a period, not a speed, and the two are inverse: twice the speed is half the
 * period. Both buttons search the list above and rely on its rising order.
 */
export class SliderSpeedView extends ItemPartView<ExpressionModel> {
  template() {
    // Slower takes the last smaller speed and faster the first larger one. A speed that is not in
    // the list works too: from 3 they lead to 2 and 3.5.
    return (
      <div class="lmr-slider-speed-container lmr-do-not-blur" handleevent="true">
        {this._renderButton('slower', () => speeds.filter((it) => it < this.computeSpeed()).at(-1))}
        <span class="lmr-variable-speed">{() => `${this.computeSpeed()}x`}</span>
        {this._renderButton('faster', () => speeds.find((it) => it > this.computeSpeed()))}
      </div>
    );
  }

  /**
   * Takes a function, so that the look and the tap go by the speed of the moment. At 20 nothing
   * larger is found, and the faster button is disabled and leaves the Tab order.
   */
  private _renderButton(name: 'slower' | 'faster', getNext: () => number | undefined) {
    const isDisabled = () => getNext() === undefined;
    return (
      <div
        class={() => ({
          [`lmr-action-${name}`]: true,
          'lmr-speed-btn': true,
          'lmr-disabled': isDisabled(),
        })}
        role="button"
        tabindex={() => (isDisabled() ? -1 : 0)}
        aria-label={this.say(`graphing-calculator-narration-slider-animate-${name}`)}
        aria-disabled={isDisabled}
        onTap={() => this._setSpeed(getNext())}
      >
        <i class="lmr-icon-show" aria-hidden="true" />
      </div>
    );
  }

  /**
   * Rounded to thousandths, since dividing back from the period can leave a tail. A result a hair
   * above 0.35 would make the slower button offer 0.35 again.
   */
  computeSpeed(): number {
    const speed = DEFAULT_SLIDER_PERIOD / this.model.slider.animationPeriod;
    return Math.round(speed * 1000) / 1000;
  }

  private _setSpeed(speed: number | undefined) {
    // At an end of the list a tap still arrives here, with undefined, and the division below would
    // give NaN.
    if (speed === undefined) return;
    const { controller, id } = this;
    const animationPeriod = DEFAULT_SLIDER_PERIOD / speed;
    controller.dispatch({ type: 'set-slider-animationperiod', id, animationPeriod });
    alert(
      controller.s('graphing-calculator-narration-slider-animating-at-speed', {
        speed: String(speed),
      }),
    );
  }
}
