/** What the components share that build parts of the page while it is shown. */
import {
  type Child,
  type ChildEntry,
  createElement,
  isElementOrView,
  type LMRElement,
} from '../element';
import { constant, isConst, jsonText } from '../getters';
import { bringIn, createNodeForView, takeOut } from '../mounting';
import { Class, type LMRView } from '../view';

/** What a builder gives. Nothing shows as nothing. */
// biome-ignore lint/suspicious/noConfusingVoidType: builders may end without a result.
export type Built = LMRElement | LMRView | null | undefined | void;

/** Gives an element updaters and hooks of its own, so that it can come and go alone. */
export class SingleChildView extends Class {
  template(): LMRElement | LMRView {
    return this.children?.[0] as LMRElement | LMRView;
  }
}

/** Every branch has exactly one node, also one that shows nothing. */
export function wrap(built: Built): SingleChildView {
  const content = built ?? createElement('div', { style: constant('display: none') });
  return createElement(SingleChildView, null, content);
}

/** Checks that the one child of a component is a function that builds something. */
export function readBuilder(
  component: string,
  children: readonly Child[] | undefined,
): () => Built {
  const count = children?.length ?? 0;
  if (count !== 1) throw new Error(`<${component}> expects a single child. You passed ${count}`);
  return checkBuilder(component, children?.[0]);
}

export function checkBuilder(component: string, builder: unknown): () => Built {
  if (typeof builder === 'function' && !isConst(builder)) return builder as () => Built;
  const passed = isElementOrView(builder)
    ? 'a LMRElement directly'
    : typeof builder === 'function'
      ? 'a constant'
      : jsonText(builder);
  throw new Error(
    `<${component}> expects a function that constructs a LMRElement. You passed ${passed}`,
  );
}

/** A view that shows one of several contents, and builds a new one when its case changes. */
export abstract class BranchView<Props extends object, Case, Children = ChildEntry> extends Class<
  Props,
  Children
> {
  private _case!: Case;

  template(): SingleChildView {
    this._case = this._readCase();
    return wrap(this._buildCase(this._case));
  }

  override overrideChildUpdates(): void {
    const newCase = this._readCase();
    if (newCase === this._case) {
      (this._element as SingleChildView).update();
      return;
    }
    this._case = newCase;
    this._replaceContent();
  }

  protected abstract _readCase(): Case;
  protected abstract _buildCase(current: Case): Built;

  private _replaceContent(): void {
    const old = this._element as SingleChildView;
    const oldNode = old.findRootNode();
    const placeMark = document.createTextNode('');
    oldNode.before(placeMark);
    takeOut([old], () => {
      this._childViews = [];
      oldNode.remove();
    });
    const view = wrap(this._buildCase(this._case));
    this._element = view;
    const node = createNodeForView(view, this);
    bringIn([view], () => placeMark.replaceWith(node));
  }
}
