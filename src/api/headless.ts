/** The public calculator without a screen. */
import { validateConfigOptions } from '#graphing-calc/json/config-options';
import { HeadlessCalc } from '#main/calc_headless';
import { subscribe, unsubscribe } from '#main/shared-clock-bus';
import sharedWorkerPool from '#main/shared-worker-pool';
import { withGraph } from './expressions';
import { retire, withOptionalNew } from './public-object';

class HeadlessGraphingCalculator extends withGraph(Object) {
  _calc = new HeadlessCalc(sharedWorkerPool, validateConfigOptions({}));
  override controller = this._calc.controller;
  _sharedClockBusToken = subscribe(() => this._calc.tick());

  destroy() {
    this._calc.destroy();
    unsubscribe(this._sharedClockBusToken);
    retire(this);
  }

  /** Only here for code that is written for the calculator on the screen. */
  resize() {}
}

export default withOptionalNew(HeadlessGraphingCalculator);
