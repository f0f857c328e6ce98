/**
 * Things on the paper that the pointer finds by their place, and the keyboard and screen readers by an
 * invisible element for each. The layers of points and of clickable objects have these in common.
 */
import { Class, For } from '#lmrview';
import type { Grapher } from './grapher';

export abstract class TabStopsLayer extends Class<{ grapher: () => Grapher }> {
  grapher!: Grapher;
  hoveredId?: string;
  pressedId?: string;
  private _order!: string[];
  private _rootNode?: HTMLElement;

  /** The attribute in which an element has its id. */
  protected abstract get idAttribute(): string;
  /** What an element has besides its id, its name and its place in the order of Tab. */
  protected abstract getAttributes(id: string): object;
  protected abstract getAriaLabel(id: string): string;

  override init() {
    this.grapher = this.props.grapher();
    this._order = [];
  }

  template() {
    const redraw = () => this.grapher.redrawAllLayers();
    return (
      <For each={() => this._order}>
        <div
          class="lmr-graph-outer"
          style={{ 'z-index': '0' }}
          onFocusin={redraw}
          onFocusout={redraw}
          didMount={(node) => {
            this._rootNode = node;
          }}
        >
          {(id: string) => (
            <div
              role="button"
              tabindex={() => (this.canBeFocused(id) ? 0 : -1)}
              aria-hidden={() => !this.grapher.settings.config.getProperty('graphpaper')}
              aria-label={() => this.getAriaLabel(id)}
              {...{ [this.idAttribute]: id }}
              {...this.getAttributes(id)}
            />
          )}
        </div>
      </For>
    );
  }

  getFocusedId(): string | undefined {
    const focused = document.activeElement;
    if (!focused || !this._rootNode?.contains(focused)) return undefined;
    return focused.getAttribute(this.idAttribute) ?? undefined;
  }

  setHoveredId(id: string | undefined) {
    if (id === this.hoveredId) return;
    this.hoveredId = id;
    this.grapher.redrawAllLayers();
  }

  setPressedId(id: string | undefined) {
    if (id === this.pressedId) return;
    this.pressedId = id;
    this.grapher.redrawAllLayers();
  }

  protected canBeFocused(_id: string): boolean {
    const { config } = this.grapher.settings;
    return Boolean(config.getProperty('graphpaper') && config.getProperty('enableTabindex'));
  }

  /** What is not there any more is neither hovered nor pressed. */
  protected showStops(things: ReadonlyMap<string, unknown>) {
    this._order = [...things.keys()];
    if (!things.has(this.hoveredId!)) this.setHoveredId(undefined);
    if (!things.has(this.pressedId!)) this.setPressedId(undefined);
    this.update();
  }
}
