/**
 * The base of public objects whose view lives on an element of the host page, and only while the
 * element is in the document.
 */
import { keepFromLabel, retire } from '#api/public-object';
import { limitScrollOnElement } from '#ipad.scrollfix';
import { warn } from '#lib/console';
import DOMChangeDetector, { type DOMChange, type ElementSize } from '#lib/dom-change-detector';
import type { LMRView } from '#lmrview';
import { type EventCallback, ObservableModel } from '#observable_model';
import { isElement } from './util';

/**
 * A subclass calls setupDomChangeDetector() once it can build a view. From then on the changes of
 * the element drive the three abstract methods by way of _follow.
 */
export default abstract class AbstractAPI {
  eventModel = new ObservableModel();
  autoSize?: boolean;
  domChangeDetector?: DOMChangeDetector;
  view?: LMRView;
  /**
   * Setup hands its signal to both helpers on the root element, so that the one abort in destroy()
   * reaches them together.
   */
  private _life = new AbortController();

  constructor(public rootElt: HTMLElement) {
    if (!isElement(rootElt)) throw new Error('must pass an HTMLElement to the API');
  }

  /** Mounts a view on the root element. */
  abstract onCreateView(): LMRView;
  abstract onResizeView(size: ElementSize): void;
  /** Unmounts the view. */
  abstract onDestroyView(): void;

  /** To be called when the object is ready to create its view. */
  setupDomChangeDetector(autoSize?: boolean) {
    this.autoSize = autoSize;
    limitScrollOnElement(this.rootElt, this._life.signal);
    keepFromLabel(this.rootElt, this._life.signal);
    this.domChangeDetector = new DOMChangeDetector(this.rootElt, (change) => this._follow(change));
    // Only an explicit false means a single check now and further ones through resize(); undefined
    // starts watching, like true.
    if (autoSize === false) this.domChangeDetector.checkForChanges();
    else this.domChangeDetector.startWatching();
  }

  detach() {
    warn('.detach() is deprecated. It should no longer be necessary');
  }

  destroy() {
    // Without a view, as when the element never came into the document, there is nothing to
    // unmount.
    if (this.view) this.onDestroyView();
    this.domChangeDetector?.destroy();
    this._life.abort();
    retire(this);
  }

  resize() {
    this.domChangeDetector?.checkForChanges();
  }

  updateView() {
    if (document.body.contains(this.rootElt)) this.view?.update();
  }

  triggerEvent(name: string, data?: unknown) {
    this.eventModel.triggerEvent(name, data);
  }

  observeEvent(name: string, callback: EventCallback) {
    this.eventModel.observeEvent(name, callback);
  }

  unobserveEvent(name: string) {
    this.eventModel.unobserveEvent(name);
  }

  private _follow(change: DOMChange) {
    switch (change.type) {
      case 'added':
        // Stored before the first sizing, so that onResizeView finds this.view in place.
        this.view = this.onCreateView();
        this.onResizeView(change.size);
        break;
      case 'resized':
        this.onResizeView(change.size);
        break;
      case 'removed':
        // The view is still set while it is unmounted. Clearing it afterwards keeps destroy() from
        // unmounting it a second time.
        this.onDestroyView();
        this.view = undefined;
    }
  }
}
