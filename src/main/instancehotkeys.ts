/**
 * The keyboard chords of one calculator. They work wherever the focus is inside it, and most are
 * confirmed aloud.
 */
import { IS_APPLE } from '#browser';
import { BACKSPACE, ESCAPE, isRedo, isUndo, type KeyInput, lookup, lookupChar } from '#keys';
import { alert } from '#lib/aria';
import type { BrailleMode } from '#lib/vesko-helpers';
import type GraphingController from '#main/controller';
import { elIsFocusable } from '#touchtracking';

/** A key event of the browser or of the element library. */
interface KeyPress extends KeyInput {
  preventDefault(): void;
  stopPropagation(): void;
}

/**
 * The key type admits undefined so that the result of lookupChar can be looked up directly; a key
 * without a character then finds no mode. Q and X both switch braille off.
 */
const brailleModes = new Map<string | undefined, BrailleMode>([
  ['N', 'nemeth'],
  ['U', 'ueb'],
  ['Q', 'none'],
  ['X', 'none'],
]);

/**
 * Decides for each key press whether the calculator uses it. handleKeydown hands the event to
 * _run, which sorts it by modifiers and passes it to a method that acts and answers with a
 * boolean. True takes the key away from the browser and from outer handlers; false leaves it to
 * them. The state is kept in the controller, so each press is judged by what the controller
 * reports at that moment.
 */
export default class InstanceHotkeys {
  constructor(readonly controller: GraphingController) {}

  handleKeydown(event: KeyPress) {
    if (!this._run(event)) return;
    event.preventDefault();
    event.stopPropagation();
  }

  /** Each method below tells whether the key has done its work. The first chord that fits decides. */
  private _run(event: KeyPress): boolean {
    // Events of the element library may lack these flags, and a missing one counts as not pressed.
    const { ctrlKey = false, altKey = false, metaKey = false, shiftKey = false } = event;
    const char = lookupChar(event);
    // Undo and redo come before the branches on modifiers. Cmd+Shift+Z would otherwise end in
    // _runWithShift, which does not know Z, and be left to the browser.
    if (isUndo(event)) return this._undo();
    if (isRedo(event)) return this._redo();
    // Exactly one of Ctrl and Cmd must be down. Ctrl+Cmd+F therefore goes on to _runWithCtrl and
    // adds a folder. Shift is not looked at, so Ctrl+Shift+F searches too.
    if (char === 'F' && ctrlKey !== metaKey && !altKey) return this._openSearch();
    // Alt and Cmd are interchangeable here: Ctrl+Alt+T and Ctrl+Cmd+T both add a table. With Ctrl
    // and Shift both down, neither line applies and the check after this block gives the key up.
    if (altKey || metaKey) {
      if (shiftKey && !ctrlKey) return this._runWithShift(char);
      if (ctrlKey && !shiftKey) return this._runWithCtrl(char);
    }
    if (shiftKey || metaKey) return false;
    // Braille chords use Ctrl alone on Apple devices and Alt alone elsewhere.
    if (IS_APPLE ? ctrlKey && !altKey : altKey && !ctrlKey) return this._changeBraille(char);
    return !ctrlKey && !altKey && this._runPlain(event);
  }

  /**
   * A notice that offers to take something back goes before the history. The key counts as used
   * even if there is nothing to undo.
   */
  private _undo(): boolean {
    const { controller } = this;
    if (controller.hasVisibleAndUndoableToast()) controller.toastUndo();
    else controller.dispatch({ type: 'undo' });
    return true;
  }

  private _redo(): boolean {
    this.controller.dispatch({ type: 'redo' });
    return true;
  }

  /** Elsewhere in the calculator, the browser searches the page. */
  private _openSearch(): boolean {
    if (!this.controller.isExpressionListFocused()) return false;
    this.controller.dispatch({ type: 'open-expression-search' });
    return true;
  }

  private _runWithShift(char: string | undefined): boolean {
    if (char === 'E') return this._toggleList();
    return char === 'F' && this._toggleFraction();
  }

  private _toggleList(): boolean {
    const { controller } = this;
    if (!controller.isListEnabled()) return false;
    if (controller.isListVisible()) {
      this._speak('hide-expression-list');
      controller.dispatch({ type: 'hide-expressions-list', focusShowIcon: false });
    } else {
      // Shows the list, speaks the text and moves the focus, so nothing else is dispatched here.
      this.focusExpressionList(this._narrate('show-expression-list'));
    }
    return true;
  }

  private _toggleFraction(): boolean {
    const { controller } = this;
    const selected = controller.getSelectedItem();
    if (!controller.isDecimalToFractionEnabled() || selected?.type !== 'expression') return false;
    const { id } = selected;
    controller.dispatch({ type: 'toggle-fraction-evaluation', id });
    // Read after the dispatch, so that the announcement names the new state and not the one just
    // left.
    const isFraction = controller.shouldEvaluationForItemDisplayAsFraction(id);
    this._speak(isFraction ? 'show-as-fraction' : 'show-as-decimal');
    return true;
  }

  private _runWithCtrl(char: string | undefined): boolean {
    const { controller } = this;
    const canAdd = controller.canUserAddExpressions();
    const isListEnabled = controller.isListEnabled();
    switch (char) {
      case 'E':
        if (isListEnabled) this.focusExpressionList(this._narrate('expression-list'));
        return isListEnabled;
      case 'X':
        return isListEnabled && this._add('new-expression', 'expression', canAdd);
      case 'O':
        return (
          isListEnabled && this._add('new-text', 'note', canAdd && controller.areNotesEnabled())
        );
      case 'T':
        return this._add('new-table', 'table', canAdd);
      case 'F':
        // Permission is settled before the call, hence the plain true: _add cannot announce a
        // refusal for folders.
        return canAdd && controller.areFoldersEnabled() && this._add('new-folder', 'folder', true);
      case 'I':
        return canAdd && controller.areImagesEnabled() && this._chooseImage();
      case 'G':
        return this._toggleSettings();
      case 'P':
        return this._focusPoint();
      case 'Z':
        return this._zoomToSelected();
      case 'D':
        // The list must be visible first, because setting the mode also asks for the focus to go
        // into it.
        if (canAdd) this._showList();
        return canAdd && this._setEditListMode(!controller.isInEditListMode());
      default:
        return false;
    }
  }

  /** Pressed again, the key leads to the button of the settings, as Escape does. */
  private _toggleSettings(): boolean {
    const { controller } = this;
    controller.dispatch(
      controller.isGraphSettingsOpen()
        ? { type: 'close-graph-settings', focusIconAfterClose: true }
        : { type: 'toggle-graph-settings', focusOnOpen: true },
    );
    return true;
  }

  /**
   * The name becomes part of a message key: "note" is announced through add-note or
   * unable-to-add-note, so a new name needs both messages. Returns true in either case, since the
   * user has been given an answer.
   */
  private _add(
    type: 'new-expression' | 'new-text' | 'new-table' | 'new-folder',
    name: string,
    isPossible: boolean,
  ): boolean {
    this._speak(isPossible ? `add-${name}` : `unable-to-add-${name}`);
    if (isPossible) {
      this._showList();
      this.controller.dispatch({ type });
    }
    return true;
  }

  /** The menu of new items holds the input that opens the browser's file dialog. */
  private _chooseImage(): boolean {
    const { controller } = this;
    this._speak('add-image');
    this._showList();
    // The action is a toggle, so sending it while the menu is open would close it and take the
    // file input away.
    if (!controller.isAddExpressionOpen()) {
      controller.dispatch({ type: 'toggle-add-expression', focusOnOpen: false });
    }
    // Happens within the key event, because browsers open a file dialog only in response to
    // something the user does. If the input is not there, nothing opens, but the key is still
    // used.
    controller.find$('.lmr-add-expression-container input[type=file]')[0]?.click();
    return true;
  }

  private _focusPoint(): boolean {
    const { controller } = this;
    // Points come before labels. An empty result leaves the variable undefined, and with both
    // undefined focusElement speaks the text instead.
    const [point] = controller.find$('.lmr-tabbable-point[tabindex="0"]');
    const [label] = controller.find$('.lmr-editable-label-border :is(input, textarea)');
    this.focusElement(point ?? label, this._narrate('no-interactive-points'));
    return true;
  }

  /** The browser gets the key as well. */
  private _zoomToSelected(): boolean {
    const selected = this.controller.getSelectedItem();
    if (selected) this.controller.dispatch({ type: 'expression-zoom-fit', id: selected.id });
    return false;
  }

  private _setEditListMode(isEditListMode: boolean): boolean {
    this.controller.dispatch({
      type: 'set-edit-list-mode',
      isEditListMode,
      focusExpressionList: true,
    });
    return true;
  }

  /**
   * For example, N gives the mode "nemeth" and the message ending in braille-mode-nemeth, while X
   * gives "none", which is announced as "off". The digit 6 has no mode and toggles six-key input
   * instead. Without the braille controls, or with another character, the key is passed on.
   */
  private _changeBraille(char: string | undefined): boolean {
    const { controller } = this;
    const mode = brailleModes.get(char);
    if (!controller.getBrailleControls() || (!mode && char !== '6')) return false;
    if (mode) {
      controller.dispatch({ type: 'set-braille-mode', mode });
      const name = mode === 'none' ? 'off' : mode;
      alert(controller.s(`shared-calculator-narration-braille-mode-${name}`));
    } else {
      const useSixKeyInput = !controller.getSixKeyInput();
      controller.dispatch({ type: 'set-six-key-input', useSixKeyInput });
      const name = useSixKeyInput ? 'on' : 'off';
      alert(controller.s(`shared-calculator-narration-six-key-mode-${name}`));
    }
    return true;
  }

  private _runPlain(event: KeyPress): boolean {
    const { controller } = this;
    const key = lookup(event);
    const { activeElement } = document;
    // Some browsers would leave the page.
    if (key === BACKSPACE && !(activeElement && elIsFocusable(activeElement))) {
      event.preventDefault();
    }
    if (key !== ESCAPE || !controller.isInEditListMode()) return false;
    // While an options menu is open, Escape is left for it, and the editing mode ends with a later
    // press.
    return controller.find$('.lmr-options-menu').length === 0 && this._setEditListMode(false);
  }

  /**
   * Goes to the selected item, or to the first one if none is selected. With no item at all it
   * says so and moves nothing; the list stays shown.
   */
  focusExpressionList(spokenText: string) {
    const { controller } = this;
    this._showList();
    const item = controller.getSelectedItem() ?? controller.getItemModelByIndex(0);
    alert(item ? spokenText : this._narrate('unable-to-focus-expression-list'));
    if (item) controller.dispatch({ type: 'move-focus-to-item', id: item.id });
  }

  /**
   * The text is spoken only when there is no element to focus.
   */
  focusElement(element: HTMLElement | undefined, spokenText: string) {
    if (element) element.focus();
    else alert(spokenText);
  }

  /** Before the focus goes into the list: a hidden field could not take it. */
  private _showList() {
    const { controller } = this;
    // Without this check, a visible list would get a needless action before each addition.
    if (controller.isListVisible()) return;
    controller.dispatch({ type: 'show-expressions-list', focusHideIcon: false });
  }

  private _speak(name: string) {
    alert(this._narrate(name));
  }

  private _narrate(name: string): string {
    return this.controller.s(`graphing-calculator-narration-${name}`);
  }
}
