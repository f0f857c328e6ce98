/** Zooms with a pinch on the trackpad of a Mac. Safari has events of its own for it, where others turn the wheel. */
import { IS_IOS } from '#browser';
import type { ViewportController } from '../viewportcontroller';
import type { ViewportGestures } from './gestures';
import { getAxisScaling } from './scaling';

/** The scale counts from the start of the pinch. */
type GestureEvent = MouseEvent & { scale: number };

export function followTrackpadPinch(viewports: ViewportController, gestures: ViewportGestures) {
  // There, fingers on the glass cause them.
  if (IS_IOS) return;
  const { grapher } = viewports;
  let lastScale = 1;
  const listen = (type: string, handle: (event: GestureEvent) => void) =>
    grapher.$[0].addEventListener(type, (event) => {
      if (gestures.isLocked()) return;
      event.preventDefault();
      handle(event as GestureEvent);
    });
  listen('gesturestart', () => {
    lastScale = 1;
  });
  listen('gesturechange', (event) => {
    const center = grapher.getMouseRelativeToGrapher(event);
    viewports.transformViewport(getAxisScaling(center, event.scale / lastScale, grapher.scaleAxis));
    lastScale = event.scale;
    grapher.debounceUserRequestedViewportChange();
  });
}
