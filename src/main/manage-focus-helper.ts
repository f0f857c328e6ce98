/** Ties the focus of an element to the place that the controller says has the focus. */
import { deepEqual } from '#core/lib/deep-equal';
import type { FocusManager } from '#lmrview';

interface FocusController<Location> {
  getFocusLocation(): Location | undefined;
  dispatch(action: {
    type: 'set-focus-location' | 'blur-focus-location';
    location: Location;
  }): void;
}

/**
 * `NoInfer` lets the controller alone settle the type, so a location that does not fit it is an
 * error instead of widening `Location`.
 */
interface FocusPlace<Location> {
  controller: FocusController<Location>;
  location: NoInfer<Location>;
}

export function manageFocusHelper<Location>(place: FocusPlace<Location>): FocusManager {
  return {
    shouldBeFocused: () => defaultShouldBeFocused(place),
    onFocusedChanged: (focused) => defaultOnFocusChanged(place, focused),
  };
}

export function defaultShouldBeFocused<Location>(place: FocusPlace<Location>): boolean {
  const focused = place.controller.getFocusLocation();
  // Places are compared by content, so a location that is built anew still matches. The first
  // check keeps an undefined location from counting as focused while nothing has the focus.
  return focused !== undefined && deepEqual(focused, place.location);
}

export function defaultOnFocusChanged<Location>(
  { controller, location }: FocusPlace<Location>,
  focused: boolean,
): void {
  controller.dispatch({ type: focused ? 'set-focus-location' : 'blur-focus-location', location });
}
