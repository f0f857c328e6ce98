/**
 * For diagnosis: with `simulationFPS` in the query, the corner of the page counts the results that
 * its calculator gets from the engine each second.
 */
import type { GraphingCalculator } from '#api/graphing';
import { getQueryParams } from '#lib/parse-query-params';
import type GraphingController from '#main/controller';

declare global {
  /** The calculator of the desktop page. */
  var Calc: GraphingCalculator | undefined;
}

if (getQueryParams().has('simulationFPS')) {
  const waiting = setInterval(() => {
    if (!globalThis.Calc) return;
    clearInterval(waiting);
    setTimeout(showRate, 1000, globalThis.Calc.controller);
  }, 1);
}

function showRate(controller: GraphingController) {
  const box = document.createElement('div');
  box.style.cssText = 'position: fixed; top: 0; left: 0; z-index: 100000; background: white';
  box.textContent = 'waiting...';
  document.body.append(box);
  let times: number[] = [];
  controller.onEvaluatorChangesSpy = () => void times.push(Date.now());
  setInterval(() => {
    times = times.filter((time) => time > Date.now() - 1000);
    box.textContent = `${times.length} fps`;
  }, 100);
}
