/** The public calculator without a screen. */
import type { GraphState } from '#core/graphing-calc/json/state';
import { validateConfigOptions } from '#graphing-calc/json/config-options';
import { HeadlessCalc } from '#main/calc_headless';
import type GraphingController from '#main/controller';
import type { SetStateOptions } from '#main/controller/actions';
import type { GetStateOptions } from '#main/controller/graph-states';
import { subscribe, unsubscribe } from '#main/shared-clock-bus';
import sharedWorkerPool from '#main/shared-worker-pool';
import {
  getExpressions,
  type ItemRecord,
  makeHelperExpression,
  removeExpression,
  setExpression,
  toRecords,
} from './expressions';
import { retire, warnIfUnreadable, withOptionalNew } from './public-object';

class HeadlessGraphingCalculator {
  _calc: HeadlessCalc;
  controller: GraphingController;
  _sharedClockBusToken: number;

  constructor() {
    this._calc = new HeadlessCalc(sharedWorkerPool, validateConfigOptions({}));
    this.controller = this._calc.controller;
    this._sharedClockBusToken = subscribe(() => this._calc.tick());
  }

  destroy() {
    this._calc.destroy();
    unsubscribe(this._sharedClockBusToken);
    retire(this);
  }

  setExpression(record: ItemRecord) {
    setExpression(this.controller, record);
  }

  setExpressions(records: ItemRecord[]) {
    for (const record of toRecords(records)) this.setExpression(record);
  }

  removeExpression(record: ItemRecord) {
    removeExpression(this.controller, record);
  }

  removeExpressions(records: ItemRecord[]) {
    for (const record of toRecords(records)) this.removeExpression(record);
  }

  getState(options?: GetStateOptions): GraphState {
    return this.controller.getState(options ?? {});
  }

  getExpressions(): object[] {
    return getExpressions(this.controller);
  }

  setBlank(options?: SetStateOptions) {
    this._calc.setBlank(options ?? {});
  }

  setState(state: GraphState | string, options?: SetStateOptions) {
    warnIfUnreadable(() =>
      this.controller.dispatch({ type: 'set-state', state, opts: options ?? {} }),
    );
  }

  HelperExpression(expression?: { latex?: string }) {
    return makeHelperExpression(this.controller, expression);
  }

  /** Only here for code that is written for the calculator on the screen. */
  resize() {}
}

export default withOptionalNew(HeadlessGraphingCalculator);
