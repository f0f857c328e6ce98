/**
 * The keys that work on the whole page. What they leave goes to the calculator, so that undoing,
 * for one, works wherever the focus is.
 */
import $ from 'jquery';
import { IS_MOBILE } from '#browser';
import type { Controller } from '#calculator-shell/controller';
import { ESCAPE, isHelp, lookup, lookupChar } from '#keys';
import { alert } from '#lib/aria';
import type GraphingController from '#main/controller';
import type InstanceHotkeys from '#main/instancehotkeys';
import { closeDialogKey } from '#shared-components/modal';
import { elIsFocusable } from '#touchtracking';

type KeyEvent = JQuery.TriggeredEvent<Document>;

/** Of the calculator and of the header. */
const popovers = '.lmr-popover, .lmr-options-menu-container';

let instanceCount = 0;

/** The letter of each control of the header: what to tap, and what to say when it is not there. */
const headerControls = new Map([
  ['L', { selector: '.lmr-action-language', name: 'language' }],
  ['H', { selector: '.lmr-action-help', name: 'help' }],
  ['S', { selector: '.lmr-action-share', name: 'share' }],
]);

export default class GlobalHotkeys {
  readonly __id = instanceCount++;
  isListening = false;

  constructor(
    readonly controller: GraphingController,
    readonly headerController: Controller,
    readonly instanceHotkeys: InstanceHotkeys,
  ) {
    this.startListening();
  }

  startListening(): void {
    if (this.isListening) return;
    $(document).on(`keydown${this._namespace()}`, (event) => this.handleGlobalKeydown(event));
    this.isListening = true;
  }

  stopListening(): void {
    if (!this.isListening) return;
    $(document).off(this._namespace());
    this.isListening = false;
  }

  remove(): void {
    this.stopListening();
  }

  /** Below an open dialog nothing changes: it leaves only Escape to the page. */
  handleGlobalKeydown(event: KeyEvent): void {
    if (this.headerController.hasOpenModal() && lookup(event) !== ESCAPE) return;
    if (this._run(event)) consume(event);
    else if (this._isForCalculator(event.target)) this.instanceHotkeys.handleKeydown(event);
  }

  /**
   * The calculator has already seen the keys from inside it. In the text fields around it, undoing
   * and the like belong to the field.
   */
  private _isForCalculator(target: EventTarget): boolean {
    if (!(target instanceof Element)) return true;
    return !this.controller.rootElt?.contains(target) && !elIsFocusable(target);
  }

  /** Closes the uppermost layer, if any, and moves the focus to what lies below. */
  handleEscape(event: KeyEvent): boolean {
    const { mygraphsController } = this.headerController;
    // The frame of an account dialog closes it by itself: only the focus is left to move.
    const wasUsed = event.wasHandled(closeDialogKey);
    const crosses = $('.action-close-modal, .lmr-shared-close-cross').filter(':visible');
    const isPreviewShown = $('.graph-preview').length > 0;
    const isDrawerOpen = mygraphsController.isMygraphsOpen();
    const isDialogClosing = wasUsed || crosses.length > 0;
    if (!wasUsed) {
      const covers = isPreviewShown || isDrawerOpen ? $('.lmr-action-close-resources') : $();
      const target = crosses.length > 0 ? crosses : covers.filter(':visible');
      if (target.length === 0) return false;
      this.triggerKeyboardTapEvent(target);
    }
    if (!IS_MOBILE && !this.headerController.hasOpenModal()) {
      if (isDialogClosing && isDrawerOpen) $('.new-blank-graph').trigger('focus');
      // An account dialog gives the focus back to the control that led to it.
      else if (wasUsed && $('#lmr-header-container').has(':focus').length > 0) return true;
      // What has it again may be in a popover that has stayed open below.
      else if (!isPreviewShown && !document.activeElement?.closest(popovers)) this._focusItem();
    }
    return true;
  }

  /** As if the user had pressed Enter on the elements. */
  triggerKeyboardTapEvent(elements: JQuery): void {
    elements.trigger($.Event('lmr-tap', { device: 'keyboard' }));
  }

  focusElement(elements: JQuery, message?: string): void {
    if (elements.length > 0) this.triggerKeyboardTapEvent(elements);
    else if (message) alert(message);
  }

  private _namespace(): string {
    return `.lmr-global-keyboard-listener-${this.__id}`;
  }

  /** Tells whether the key has done its work. */
  private _run(event: KeyEvent): boolean {
    const { ctrlKey, altKey, metaKey, shiftKey } = event;
    if (lookup(event) === ESCAPE && !ctrlKey && !altKey && !metaKey && !shiftKey) {
      return this.handleEscape(event);
    }
    if (isHelp(event)) {
      this.headerController.dispatch({ type: 'show-modal', modal: 'hotkeys', device: 'keyboard' });
      return true;
    }
    return Boolean(ctrlKey && (altKey || metaKey) && !shiftKey) && this._tapHeader(event);
  }

  private _tapHeader(event: KeyEvent): boolean {
    const char = lookupChar(event);
    if (char === 'A') {
      if (this.headerController.isLoggedIn()) this._tapControl('.lmr-account-link', 'account');
      else this.focusElement($('.lmr-sign-in'));
      return true;
    }
    const control = headerControls.get(char ?? '');
    if (control) this._tapControl(control.selector, control.name);
    return control !== undefined;
  }

  private _tapControl(selector: string, name: string): void {
    const message = `graphing-calculator-narration-unable-to-activate-${name}-menu`;
    this.focusElement($(selector), this.controller.s(message));
  }

  private _focusItem(): void {
    // The focus in a row would end the audio trace.
    if (this.controller.inAudioTraceMode()) this.controller.focusGraphPaper();
    else this.controller.focusSelectedOrFirstItem();
  }
}

function consume(event: KeyEvent): void {
  event.preventDefault();
  event.stopPropagation();
}
