/** The state of the expressions and images that react to clicks. */
import * as Expression from '#graphing-calc/models/expression';
import * as Image from '#graphing-calc/models/image';
import { isCopyShown } from './draw-image-to-ctx';
import { TabStopsLayer } from './tab-stops-layer';

/**
 * Each redraw collects the names of the clickable objects anew, and the stops and their labels
 * come from that one map, so an object that is hidden or no longer clickable drops out with the
 * next redraw.
 */
export class ClickableObjectsLayer extends TabStopsLayer {
  /** How each object is called aloud, by its id. */
  private _names!: Map<string, string>;

  override init() {
    super.init();
    this._names = new Map();
  }

  /** Finds the objects that can be clicked now, before anything is drawn. */
  redraw() {
    // Stored before the stops are shown, because `getAriaLabel` reads this map and would otherwise
    // answer with the names of the redraw before.
    this._names = this._findObjects();
    this.showStops(this._names);
    const isPointedAt = this.hoveredId !== undefined || this.pressedId !== undefined;
    const cursorClass = isPointedAt ? 'lmr-mouse-over-clickable-object' : undefined;
    this.grapher.setLayerClass('clickableObjects', cursorClass);
  }

  /** The focused object is drawn as if the pointer were over it. */
  shouldDrawHovered(id: string): boolean {
    // Focus counts even while another object is pressed. The pointer does not: with '1' hovered
    // and '2' pressed, '1' gives false.
    if (id === this.getFocusedId()) return true;
    return id === this.hoveredId && (this.pressedId === undefined || id === this.pressedId);
  }

  shouldDrawPressed(id: string): boolean {
    return id === this.pressedId;
  }

  protected get idAttribute() {
    return 'lmr-clickableobject-id';
  }

  protected getAttributes(id: string) {
    return {
      class: 'lmr-tabbable-clickableobject',
      'aria-roledescription': 'clickable object',
      onTap: () => this.grapher.controller.dispatch({ type: 'clickable-item-clicked', id }),
    };
  }

  protected getAriaLabel(id: string): string {
    return this._names.get(id) ?? '';
  }

  private _findObjects(): Map<string, string> {
    const { audioGraph, controller, graphImages, graphSketches } = this.grapher;
    const names = new Map<string, string>();
    for (const { id, visible } of graphSketches.values()) {
      // Sketches that are not visible are never looked up; their undefined item fails the type
      // check below.
      const item = visible ? controller.getItemModel(id) : undefined;
      if (item?.type !== 'expression' || !Expression.isClickableObject(item)) continue;
      // An empty description falls back to the label of the audio graph, which images below do not
      // have.
      names.set(id, item.clickableInfo.description || audioGraph.getExpressionAriaLabel(id));
    }
    for (const image of graphImages.values()) {
      const { id, shouldGraph, clickableInfo, formula } = image;
      // True only if no copy is shown, which includes an empty list. Without a list of x values it
      // is undefined, and the image counts as seen.
      const isUnseen = formula?.dimensions?.x?.every((_, copy) => !isCopyShown(image, copy));
      if (!shouldGraph || isUnseen || !Image.isClickableObject(image)) continue;
      names.set(id, clickableInfo.description);
    }
    return names;
  }
}
