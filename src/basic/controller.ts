/** Runs one four-function or scientific calculator. */
import { deepEqual } from '#core/lib/deep-equal';
import { leaveBreadcrumb } from '#crash_reporter';
import { execute } from '#keypad/math-field-commands';
import { alert } from '#lib/aria';
import { isKeyHeld } from '#lib/held-key';
import type { FormulaState, MathField } from '#lib/math-field';
import { getMathspeakFromText } from '#lib/mathspeak';
import StateStack from '#lib/state-stack';
import MathFieldView from '#lmrview-helpers/math-field-view';
import type { ObservableModel } from '#observable_model';
import type { WorkerPool } from '#worker/workerpool';
import type { BasicAction } from './controller/actions';
import { handle } from './controller/handlers';
import type { BasicOptions } from './controller/options';
import { BasicSettings } from './controller/settings';
import type { BasicState } from './model';

export type { BasicAction, BasicEvent, UndoSource } from './controller/actions';
export type { BasicOptions } from './controller/options';
export type { KeyboardMode } from './controller/settings';

interface Services {
  workerPool: WorkerPool;
  /** Shows host pages the present settings. */
  settingsProxy: ObservableModel;
}

interface Step {
  /** With the focus from after the change. */
  state: BasicState;
  /** The focus from before it. */
  uiBefore: BasicState['ui'];
  /** The formula in which the user typed, before the change and after it. */
  formulas: readonly FormulaState[];
}

/** Typing with shorter pauses than this, in milliseconds, is one undo step. */
const BURST_PAUSE = 1000;

export class BasicController extends BasicSettings {
  readonly stateStack = new StateStack<Step>();
  readonly settingsProxy: ObservableModel;

  /** When the last typing was recorded; 0 after other changes. */
  private _lastDebouncedTime = 0;
  /** Where the focus was when the running action began. */
  private _uiBefore: BasicState['ui'] = {};

  constructor(options: BasicOptions, { workerPool, settingsProxy }: Services) {
    super(options, workerPool);
    this.settingsProxy = settingsProxy;
    this.model.onEvaluationUpdate = () => this.dispatch({ type: 'render' });
    this.syncPublicSettings();
  }

  syncPublicSettings() {
    for (const [name, value] of Object.entries(this._readPublicSettings())) {
      this.settingsProxy.setProperty(name, value);
    }
  }

  protected override _handle(action: BasicAction) {
    leaveBreadcrumb('dispatch', action);
    this.enqueueEvent('render');
    const isStepping =
      (action.type === 'undo' || action.type === 'redo') && !this.getRestrictedEditing();
    this._uiBefore = this.model.getState().ui;
    if (!handle(this, action)) return;
    this.runAfterDispatch(() => this.syncPublicSettings());
    if (isStepping) return;
    if (this.model.getShouldDebounceUndoRedo()) {
      this.commitUndoRedoDebounced();
      this.model.clearShouldDebounceUndoRedo();
    } else {
      this.commitUndoRedoSynchronously();
    }
  }

  // Undo

  canUndo(): boolean {
    return this.stateStack.canUndo();
  }

  canRedo(): boolean {
    return this.stateStack.canRedo();
  }

  undo(restoreFocus: boolean) {
    if (this.canUndo()) this._step('undo', restoreFocus);
  }

  redo(restoreFocus: boolean) {
    if (this.canRedo()) this._step('redo', restoreFocus);
  }

  clearHistory() {
    this.stateStack.clear();
  }

  areStatesEqualForUndoRedo(a: BasicState | undefined, b: BasicState | undefined): boolean {
    return deepEqual(a && withoutPassingParts(a), b && withoutPassingParts(b));
  }

  commitUndoRedoSynchronously() {
    if (!this._hasChanged()) return;
    this._lastDebouncedTime = 0;
    this.stateStack.addState(this._makeStep());
    this.enqueueEvent('change');
  }

  commitUndoRedoDebounced() {
    if (!this._hasChanged()) return;
    const now = Date.now();
    if (now - this._lastDebouncedTime < BURST_PAUSE) {
      const { uiBefore, formulas } = this.stateStack.getState()!;
      const step = this._makeStep();
      const first = formulas.slice(0, 1);
      this.stateStack.replaceState({ ...step, uiBefore, formulas: [...first, ...step.formulas] });
    } else {
      this.stateStack.addState(this._makeStep());
    }
    this._lastDebouncedTime = now;
    this.enqueueEvent('change');
  }

  private _makeStep(): Step {
    const formulas = MathFieldView.getFocusedMathField()?.getStates() ?? [];
    return { state: this.model.getState(), uiBefore: this._uiBefore, formulas };
  }

  private _hasChanged(): boolean {
    const present = this.stateStack.getState()?.state;
    return !this.areStatesEqualForUndoRedo(this.model.getState(), present);
  }

  private _step(name: 'undo' | 'redo', restoreFocus: boolean) {
    const before = this.model.getState();
    const last = this.stateStack.getState()!;
    this.stateStack[name]();
    const next = this.stateStack.getState()!;
    const { state } = next;
    const { uiBefore, formulas } = name === 'undo' ? last : next;
    const hadFocus = this.model.getFocusedExpressionId() !== undefined;
    // The user goes on where the change was.
    const ui = name === 'undo' ? uiBefore : state.ui;
    this.model.setState({ ...state, ui: restoreFocus ? ui : {} });
    // A key of the keypad may have been the first to bring the focus: the next key must not be lost.
    const isLost = this.model.getFocusedExpressionId() === undefined;
    if (restoreFocus && hadFocus && isLost) this.model.focusLastExpression();
    this.runAfterDispatch(() => this.getFocusedMathField()?.bringBackCursor(formulas));
    // What is typed next is a step of its own.
    this._lastDebouncedTime = 0;
    this.enqueueEvent('change');
    const done = this.s(`basic-calculator-narration-controlbar-${name}`);
    alert([done, ...this._describeChange(before, state)].filter(Boolean).join('. '));
  }

  /** Number and math of the first line that is another one now. */
  private _describeChange(before: BasicState, { expressions, order }: BasicState): string[] {
    const index = order.findIndex((id) => expressions[id].latex !== before.expressions[id]?.latex);
    if (index === -1) return [];
    return [
      this.s('shared-calculator-narration-expression-index', { index: `${index + 1}` }),
      getMathspeakFromText(`\`${expressions[order[index]].latex}\``),
    ];
  }

  // The lines, as the buttons see them

  canClear(): boolean {
    return this.model.canClear();
  }

  shouldShowClear(): boolean {
    return this.model.shouldShowClear();
  }

  isLastExpressionNonEmpty(): boolean {
    return this.model.isLastExpressionNonEmpty();
  }

  canBackspace(): boolean {
    const focused = this.model.getFocusedExpression();
    if (!focused) return false;
    return focused.latex !== '' || this.model.getNumberOfExpressions() > 1;
  }

  // The focused math field

  getFocusedMathField(): MathField | undefined {
    return this.model.getFocusedExpressionId() === undefined
      ? undefined
      : MathFieldView.getFocusedMathField();
  }

  /** In a braille mode there is none. */
  ensureMathFieldIsFocusedAndReturnFocusedMathField(): MathField | undefined {
    const field = this.getFocusedMathField();
    if (field) return field;
    if (this.isLastExpressionNonEmpty() && !this.model.isSingleExpression()) {
      this.model.createAtEnd();
    } else {
      this.model.focusLastExpression();
    }
    // The field of the line gets the focus when its view is updated.
    this.onEventEmitted?.('render');
    return this.getFocusedMathField();
  }

  typeIntoFocusedMathField(text: string) {
    const typed = text.replace(/[\r\n]/g, '');
    const field = this.ensureMathFieldIsFocusedAndReturnFocusedMathField();
    if (!field || !MathFieldView.canAcceptText(field, this.getCapExpressionSize(), typed)) return;
    field.typedText(typed);
    this.model.setLatexOfFocusedExpression(field.latex());
    this.model.markShouldDebounceUndoRedo();
  }

  pressKeyInFocusedMathField(key: string, event?: KeyboardEvent) {
    if (this.renderAsBraille()) return;
    const field = this.ensureMathFieldIsFocusedAndReturnFocusedMathField();
    if (!field) return;
    switch (key) {
      case 'Up':
      case 'Down':
      case 'Left':
      case 'Right':
        if (MathFieldView.applyArrowKeyAndReturnIfWasAtBounds(field, key, event)) {
          this.moveFocusInDirection(key);
        }
        return;
      case 'Enter':
        event?.preventDefault();
        event?.stopPropagation();
        this.handleEnter();
        return;
      case 'Backspace':
        if (this.attemptToMoveFocusWithBackspace()) return;
    }
    field.keystroke(key, event);
    this.model.setLatexOfFocusedExpression(field.latex());
  }

  executeCommandInFocusedMathField(command: string) {
    const field = this.ensureMathFieldIsFocusedAndReturnFocusedMathField();
    if (!field) return;
    execute(field, command);
    this.model.setLatexOfFocusedExpression(field.latex());
  }

  handleEnter() {
    const id = this.model.getFocusedExpressionId();
    if (id === undefined || this.model.isSingleExpression()) return;
    this.model.conditionallyCopyPrevious(id);
    this.model.createBlankAfterId(id);
  }

  /**
   * Answers whether the key was meant for the line rather than for its content. Who holds it to empty a line
   * does not mean those above.
   */
  attemptToMoveFocusWithBackspace(): boolean {
    const focused = this.model.getFocusedExpression();
    if (focused?.latex !== '') return false;
    if (!isKeyHeld()) this.model.backspaceAtFrontOfId(focused.id);
    return true;
  }

  moveFocusInDirection(direction: 'Up' | 'Down' | 'Left' | 'Right') {
    const id = this.model.getFocusedExpressionId();
    if (id === undefined) return;
    if (direction === 'Up') this.model.focusPrevById(id);
    else if (direction === 'Down') this.model.focusNextById(id);
  }
}

/** Going to another line is no step; nor is the loss of braille that the math says as well. */
function withoutPassingParts({ expressions, order, settings }: BasicState) {
  const lines = order.map((id) => {
    const line = expressions[id];
    return line.latex === '' ? line : { ...line, braille: '' };
  });
  return { lines, settings };
}
