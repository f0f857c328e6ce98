/** The fingers that went down on the graph paper. Others may be at work elsewhere on the page. */
import type { TapEvent, TapPoint } from '#touchtracking';

export class Fingers {
  private _identifiers: readonly (number | undefined)[] = [];

  /** To be made before anything else listens to taps on the paper. */
  constructor(paper: JQuery) {
    paper.on('lmr-tapstart', (event) => {
      const fingers = [...this.select(event), ...event.changedTouches];
      this._identifiers = fingers.map(({ identifier }) => identifier);
    });
  }

  /** Those of the fingers that are down with the event. */
  select({ touches }: Pick<TapEvent, 'touches'>): readonly TapPoint[] {
    return touches.filter(({ identifier }) => this._identifiers.includes(identifier));
  }
}
