/**
 * The state of the expressions and images that react to clicks, and the way to them for the keyboard
 * and for screen readers: an invisible element stands for each.
 */
import * as Expression from '#graphing-calc/models/expression';
import * as Image from '#graphing-calc/models/image';
import { Class, For } from '#lmrview';
import type { Grapher } from './grapher';
import type { PaperController } from './paper-controller';

interface TabTarget {
  id: string;
  description: string;
}

export class ClickableObjectsLayer extends Class<{ grapher: () => Grapher }> {
  grapher!: Grapher;
  controller!: PaperController;
  renderedTabTargets!: Map<string, TabTarget>;
  renderedTabTargetOrder!: string[];
  /** The object under the pointer. */
  hoveredId?: string;
  pressedId?: string;
  /** The object whose element has the focus. */
  focusedId?: string;
  rootNode?: HTMLElement;

  override init() {
    this.grapher = this.props.grapher();
    this.controller = this.grapher.controller;
    this.renderedTabTargets = new Map();
    this.renderedTabTargetOrder = [];
  }

  template() {
    const onFocusChange = () => this.handleFocusChange();
    return (
      <For each={() => this.renderedTabTargetOrder}>
        <div
          class="lmr-graph-outer"
          style={{ 'z-index': '0' }}
          onFocusin={onFocusChange}
          onFocusout={onFocusChange}
          didMount={(node) => {
            this.rootNode = node;
          }}
        >
          {(id: string) => (
            <div
              class="lmr-tabbable-clickableobject"
              role="button"
              aria-roledescription="clickable object"
              lmr-clickableobject-id={id}
              tabindex={() => this.getTabIndex()}
              aria-hidden={() => this.getAriaHidden()}
              aria-label={() => this.getAriaLabel(id)}
              onTap={() => this.controller.dispatch({ type: 'clickable-item-clicked', id })}
            />
          )}
        </div>
      </For>
    );
  }

  /** Finds the objects that can be clicked now, before anything is drawn. */
  redraw() {
    this.renderedTabTargets = new Map(this._findTargets().map((target) => [target.id, target]));
    this.renderedTabTargetOrder = [...this.renderedTabTargets.keys()];
    if (!this._isTarget(this.hoveredId)) this.setHoveredId(undefined);
    if (!this._isTarget(this.pressedId)) this.setPressedId(undefined);
    const isPointedAt = this.hoveredId !== undefined || this.pressedId !== undefined;
    const cursorClass = isPointedAt ? 'lmr-mouse-over-clickable-object' : undefined;
    this.grapher.setLayerClass('clickableObjects', cursorClass);
    this.update();
  }

  shouldDrawHovered(id: string): boolean {
    if (id === this.focusedId) return true;
    return this.isObjectHovered(id) && (!this.isAnObjectPressed() || this.isObjectPressed(id));
  }

  shouldDrawPressed(id: string): boolean {
    return this.isObjectPressed(id);
  }

  isObjectHovered(id: string | undefined): boolean {
    return id !== undefined && id === this.hoveredId;
  }

  isObjectPressed(id: string | undefined): boolean {
    return id !== undefined && id === this.pressedId;
  }

  isAnObjectPressed(): boolean {
    return this.pressedId !== undefined;
  }

  setHoveredId(id: string | undefined) {
    if (id === this.hoveredId) return;
    this.hoveredId = id;
    this.requestRedrawNextFrame();
  }

  setPressedId(id: string | undefined) {
    if (id === this.pressedId) return;
    this.pressedId = id;
    this.requestRedrawNextFrame();
  }

  getPressedId(): string | undefined {
    return this.pressedId;
  }

  getTabIndex(): number {
    const { config } = this.grapher.settings;
    return config.getProperty('graphpaper') && config.getProperty('enableTabindex') ? 0 : -1;
  }

  getAriaHidden(): boolean {
    return !this.grapher.settings.config.getProperty('graphpaper');
  }

  getAriaLabel(id: string): string {
    return this.renderedTabTargets.get(id)?.description ?? '';
  }

  /** The focused object is drawn as if the pointer were over it. */
  handleFocusChange() {
    const focused = document.activeElement;
    const isInside = focused !== null && this.rootNode?.contains(focused) === true;
    const id = (isInside && focused.getAttribute('lmr-clickableobject-id')) || undefined;
    if (id === this.focusedId) return;
    this.focusedId = id;
    this.requestRedrawNextFrame();
  }

  requestRedrawNextFrame() {
    this.grapher.redrawAllLayers();
  }

  private _isTarget(id: string | undefined): boolean {
    return id !== undefined && this.renderedTabTargets.has(id);
  }

  private _findTargets(): TabTarget[] {
    const { grapher, controller } = this;
    const targets: TabTarget[] = [];
    for (const { id, visible } of grapher.graphSketches.values()) {
      const item = visible ? controller.getItemModel(id) : undefined;
      if (item?.type !== 'expression' || !Expression.isClickableObject(item)) continue;
      const { description } = item.clickableInfo;
      targets.push({
        id,
        description: description || grapher.audioGraph.getExpressionAriaLabel(id),
      });
    }
    for (const image of grapher.graphImages.values()) {
      const { id, shouldGraph, clickableInfo } = image;
      if (!shouldGraph || controller.isItemSecret(id) || !Image.isClickableObject(image)) continue;
      targets.push({ id, description: clickableInfo.description });
    }
    return targets;
  }
}
