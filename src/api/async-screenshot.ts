/**
 * Pictures that need time: of another size or part of the plane than a calculator shows, and with all
 * that the engine still has to answer.
 *
 * The calculators on the page stay as they are. One hidden calculator takes all pictures, one after
 * another: it gets the graph as it was at the request, and waits until everything is there.
 */
import { error as logError } from '#console';
import type { GraphState } from '#core/graphing-calc/json/state';
import { notify } from '#crash_reporter';
import type { MathBounds } from '#graphing/compute-async-screenshot-bounds';
import type { ScreenshotOptions as PictureOptions } from '#graphing/grapher/screenshots';
import type GraphingController from '#main/controller';
import type { GraphSettings } from '#main/graph_settings';
import { subscribe, unsubscribe } from '#main/shared-clock-bus';
import type { GraphingCalculator } from './graphing';

export type ScreenshotCallback = (picture: string) => void;

interface ScreenshotRequest {
  requester: GraphingCalculator;
  /** A calculator that is destroyed meanwhile no longer tells these. */
  controller: GraphingController;
  settings: GraphSettings;
  state: GraphState;
  /** What the picture shows. */
  bounds: MathBounds;
  options: PictureOptions;
  callback: ScreenshotCallback;
  /** When its images must be there. */
  deadline: number;
}

/** They are no part of the state. */
const displaySettings = [
  ...(['majorAxisOpacity', 'minorAxisOpacity', 'axisLineOffset', 'axisLineWidth'] as const),
  ...(['labelSize', 'pixelsPerLabel', 'graphLineWidth', 'pointLineWidth'] as const),
];

/** So long a picture waits for images, which may never come, and so long at least when its turn is late. */
const LONGEST_WAIT = 20_000;
const SHORTEST_WAIT = 1000;

const waiting: ScreenshotRequest[] = [];
let isBusy = false;
let hidden: GraphingCalculator | undefined;

export function requestScreenshot(
  request: Omit<ScreenshotRequest, 'deadline'>,
  makeCalculator: () => GraphingCalculator,
) {
  waiting.push({ ...request, deadline: performance.now() + LONGEST_WAIT });
  serveNext(makeCalculator);
}

function serveNext(makeCalculator: () => GraphingCalculator) {
  if (isBusy) return;
  let request = waiting.shift();
  while (request?.requester._destroyed) request = waiting.shift();
  if (!request) return;
  isBusy = true;
  hidden ??= makeCalculator();
  prepare(hidden, request, () => {
    isBusy = false;
    serveNext(makeCalculator);
  });
}

function prepare(calculator: GraphingCalculator, request: ScreenshotRequest, finish: () => void) {
  const { requester, settings, state, bounds, options } = request;
  const { evaluator, graphSettings, grapher } = calculator._calc;
  // Curves are sampled for the picture, not for the hidden paper.
  grapher.pictureDotsPerPixel =
    (options.width! * (options.targetPixelRatio ?? 1)) / grapher.getProjection().screen.width;
  calculator.setState(state);
  calculator.setMathBounds(bounds);
  const projectorMode = settings.config.getProperty('projectorMode');
  graphSettings.config.setProperty('projectorMode', projectorMode);
  for (const name of displaySettings) graphSettings.setProperty(name, settings[name]);

  const isLoading = () =>
    request.controller.areAnyImagesLoading() || calculator.controller.areAnyImagesLoading();
  const deadline = Math.max(request.deadline, performance.now() + SHORTEST_WAIT);
  const token = subscribe(() => {
    if (!requester._destroyed && isLoading() && performance.now() < deadline) return;
    unsubscribe(token);
    if (requester._destroyed) finish();
    else evaluator.notifyWhenSynced(() => takePicture(calculator, request, finish));
  });
}

function takePicture(
  { _calc: { grapher, graphSettings } }: GraphingCalculator,
  { requester, settings, options, callback }: ScreenshotRequest,
  finish: () => void,
) {
  let picture: string | undefined;
  try {
    if (!requester._destroyed) {
      // The part of the plane is settled, so that no axis may follow the other any more. Only an image
      // for an embosser has a shape of its own. Nobody is to hear of the change.
      const squareAxes = options.braille !== undefined && settings.squareAxes;
      graphSettings.squareAxes = squareAxes;
      const own = options.settings && { ...options.settings, squareAxes };
      grapher.asyncScreenshot({ ...options, settings: own }, (result) => {
        picture = result;
      });
    }
  } catch (failure) {
    logError(failure);
    notify(failure, { severity: 'error' });
  }
  finish();
  if (picture !== undefined) callback(picture);
}
