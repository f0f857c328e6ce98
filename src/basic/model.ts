/**
 * The lines of a four-function or scientific calculator, with the focus among them and their results.
 *
 * After every change all lines are sent to the engine again, at most once a frame. The value of each
 * line is what "ans" means in the line below it.
 */
import type { ParsableState } from '#core/graphing-calc/json/state';
import { isRecord } from '#core/lib/is-record';
import { canDisplayAsFraction, trimLatex } from '#core/lib/label';
import type { PackedMessage } from '#core/lib/worker-i18n';
import type { EvaluationMode } from '#core/math/change-set';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import { toLatex } from '#graphing-calc/api/sanitize-expression';
import { ImmutableStore } from '#immutable-store';
import { Evaluator } from '#main/evaluator';
import * as sharedClockBus from '#main/shared-clock-bus';
import type { WorkerPool } from '#worker/workerpool';

export type BasicEvaluationMode = Exclude<EvaluationMode, 'graphing' | 'graphing_3d'>;
/** What can stand on the extra keys of the four-function calculator. */
export type AdditionalFunction = 'sqrt' | 'exponent' | 'percent' | 'fraction';

export interface BasicExpression {
  id: string;
  /** As typed, perhaps with an equals sign at its end. */
  latex: string;
  /** What the user typed as braille; empty when the braille is to be made from the math. */
  braille: string;
  type: 'latex';
  displayAsFraction: boolean;
}

interface BasicSettings {
  degreeMode: boolean;
}

/** All that undo brings back. */
export interface BasicState {
  expressions: Record<string, BasicExpression>;
  /** Ids, from the top line down. */
  order: string[];
  settings: BasicSettings;
  ui: { focus?: { type: 'latex-expression'; id: string } };
}

/** What host pages keep. */
export interface PersistedBasicState {
  expressions: { list: Pick<BasicExpression, 'id' | 'latex' | 'displayAsFraction'>[] };
  settings: BasicSettings;
}

/** What hosts may hand in: older or shortened states, too. */
export interface GivenBasicState {
  expressions?: { list?: { id?: string; latex?: string; displayAsFraction?: boolean }[] };
  settings?: BasicSettings;
}

interface BasicEvaluation {
  error?: EvaluationState['error'];
  /** A number, a list of numbers, or something else that the engine knows. */
  value?: unknown;
  showEvaluation: boolean;
  /** The line is a bare number with a fraction for it. */
  isRationalizableConstant: boolean;
  /** What "ans" means in the line; a list shows as dots. */
  ans?: number | '[...]';
  /** The line that the number comes from. */
  ansId?: string;
}

export interface BasicModelOptions {
  evaluationMode: BasicEvaluationMode;
  additionalFunctions: AdditionalFunction[];
  functionDefinition: boolean;
  replaceRoundWithReciprocal: boolean;
  workerPool: WorkerPool;
}

export class BasicModel {
  readonly evaluationMode: BasicEvaluationMode;
  readonly additionalFunctions: AdditionalFunction[];
  functionDefinition: boolean;
  replaceRoundWithReciprocal: boolean;
  /** Called after the results of the lines have changed. */
  onEvaluationUpdate?: () => void;

  private readonly _store = new ImmutableStore(blankState({ degreeMode: false }));
  private readonly _evaluator: Evaluator;
  private _evaluations = new Map<string, BasicEvaluation>();
  private _nextObjectId = 0;
  private _shouldDebounceUndoRedo = false;
  private readonly _sharedClockBusToken: number;

  constructor(options: BasicModelOptions) {
    this.evaluationMode = options.evaluationMode;
    this.additionalFunctions = options.additionalFunctions;
    this.functionDefinition = options.functionDefinition;
    this.replaceRoundWithReciprocal = options.replaceRoundWithReciprocal;
    this._evaluator = new Evaluator(options.workerPool);
    this._evaluator.readEvaluatorConfig = () => ({
      degreeMode: this.getDegreeMode(),
      evaluationMode: this.evaluationMode,
      additionalFunctions: this.additionalFunctions,
      functionDefinition: this.functionDefinition,
      replaceRoundWithReciprocal: this.replaceRoundWithReciprocal,
    });
    this._evaluator.onEvaluatorResults = ({ evaluationStates }) =>
      this._takeResults(evaluationStates);
    this.clear();
    this._sharedClockBusToken = sharedClockBus.subscribe(() => this._evaluator.tick());
  }

  destroy() {
    sharedClockBus.unsubscribe(this._sharedClockBusToken);
    this._evaluator.destroy();
  }

  // State

  getState(): BasicState {
    return this._store.getState();
  }

  setState(state: BasicState) {
    this._store.setState(state);
    this.updateNextObjectId();
    this._sendLines();
  }

  getPersistedState(): PersistedBasicState {
    const { order, settings } = this.getState();
    const list = order.map((id) => {
      const { latex, displayAsFraction } = this.getExpressionById(id);
      return { id, latex, displayAsFraction };
    });
    return { expressions: { list }, settings };
  }

  /** Takes JSON text, too. Of several lines with the same id the first one counts. */
  setStateFromAPI(given: GivenBasicState | string = {}) {
    const parsed: GivenBasicState = typeof given === 'string' ? JSON.parse(given) : given;
    if (!isRecord(parsed as unknown)) throw new TypeError('A state is a record.');
    const settings = { degreeMode: Boolean(parsed.settings?.degreeMode ?? this.getDegreeMode()) };
    const state = { ...blankState(settings), expressions: makeRecord(), order: [] as string[] };
    const list = (parsed.expressions?.list ?? []).filter((line) => isRecord(line as unknown));
    let nextId = getNextId(list.map((line) => String(line.id)));
    for (const line of list) {
      const id = String(line.id ?? nextId++);
      if (id in state.expressions) continue;
      state.order.push(id);
      state.expressions[id] = {
        ...blankLine(id),
        latex: toLatex(line.latex),
        displayAsFraction: Boolean(line.displayAsFraction),
      };
    }
    this.setState(state.order.length > 0 ? state : blankState(settings));
  }

  /** Sends everything again. */
  reloadState() {
    this.setState(this.getState());
  }

  clear() {
    this.setState(blankState(this.getState().settings));
  }

  canClear(): boolean {
    return this.getNumberOfExpressions() > 1 || this.isLastExpressionNonEmpty();
  }

  clearCachedBrailleValues() {
    for (const id of this.getExpressionOrder()) this._setBraille(id, '');
  }

  generateObjectId(): string {
    const id = String(this._nextObjectId);
    this._nextObjectId += 1;
    return id;
  }

  updateNextObjectId() {
    this._nextObjectId = getNextId(this.getExpressionOrder());
  }

  /** Such a calculator has one line for good. */
  isSingleExpression(): boolean {
    return this.evaluationMode.startsWith('singleExpression');
  }

  // Lines

  getExpressionOrder(): readonly string[] {
    return this.getState().order;
  }

  getNumberOfExpressions(): number {
    return this.getExpressionOrder().length;
  }

  hasExpression(id: string): boolean {
    return Object.hasOwn(this.getState().expressions, id);
  }

  getExpressionById(id: string): BasicExpression {
    return this.getState().expressions[id];
  }

  getExpressionLatex(id: string): string {
    return this.getExpressionById(id).latex;
  }

  /** From 0. */
  getExpressionIndex(id: string): number {
    return this.getExpressionOrder().indexOf(id);
  }

  getLastExpression(): BasicExpression {
    return this.getExpressionById(this.getExpressionOrder().at(-1)!);
  }

  isLastExpressionNonEmpty(): boolean {
    return this.getLastExpression().latex !== '';
  }

  setLatexById(id: string, latex: string) {
    this.setLatexAndBrailleById(id, latex, '');
  }

  setLatexAndBrailleById(id: string, latex: string, braille: string) {
    this._store.shallowMutate(['expressions', id], (line: BasicExpression) => {
      line.latex = latex;
      line.braille = braille;
      if (latex === '') line.displayAsFraction = false;
    });
    this._sendLines();
  }

  setFractionEvaluation(id: string, displayAsFraction: boolean) {
    this._store.set(['expressions', id, 'displayAsFraction'], displayAsFraction);
  }

  setLatexOfFocusedExpression(latex: string) {
    const id = this.getFocusedExpressionId();
    if (id !== undefined) this.setLatexById(id, latex);
  }

  clearFocusedExpression() {
    // A button that is pressed by key has taken the focus, but the only line is meant all the same.
    if (this.isSingleExpression()) this.focusLastExpression();
    this.setLatexOfFocusedExpression('');
  }

  /** Never below an empty line. */
  createBlankAfterId(id: string) {
    if (this.isSingleExpression() || this.getExpressionLatex(id) === '') return;
    const newId = this.generateObjectId();
    this._store.shallowMutate('order', (order: string[]) =>
      order.splice(this.getExpressionIndex(id) + 1, 0, newId),
    );
    this._store.set(['expressions', newId], blankLine(newId));
    this._sendLines();
    this.setFocusedById(newId, true);
  }

  /** Fills the focused line if it is empty, and new ones below it. */
  insertLines(latexes: readonly string[]) {
    let { id } = this.getFocusedExpression() ?? this.getLastExpression();
    for (const latex of latexes) {
      this.createBlankAfterId(id);
      id = this.getFocusedExpressionId() ?? id;
      this.setLatexById(id, latex);
    }
    this.setFocusedById(id, true);
  }

  createAtEnd() {
    this.createBlankAfterId(this.getLastExpression().id);
  }

  /** An empty line repeats the line above it when that goes on from the answer before. */
  conditionallyCopyPrevious(id: string) {
    const index = this.getExpressionIndex(id);
    if (index === 0 || this.getExpressionLatex(id) !== '') return;
    const above = this.getExpressionLatex(this.getExpressionOrder()[index - 1]);
    if (above.includes('\\operatorname{ans}')) this.setLatexById(id, above);
  }

  /** Removes the line if it is empty and not the only one. */
  backspaceAtFrontOfId(id: string) {
    if (this.getExpressionLatex(id) !== '' || this.getNumberOfExpressions() === 1) return;
    const index = this.getExpressionIndex(id);
    this._store.shallowMutate('order', (order: string[]) => order.splice(index, 1));
    this._store.shallowMutate('expressions', (lines: BasicState['expressions']) => {
      delete lines[id];
    });
    this._sendLines();
    this.setFocusedById(this.getExpressionOrder()[Math.max(index - 1, 0)], true);
  }

  /** Clearing one line is offered, rather than clearing all. */
  shouldShowClear(): boolean {
    const focused = this.getFocusedExpression();
    return this.getNumberOfExpressions() > 1 && focused !== undefined && focused.latex !== '';
  }

  // Focus

  getFocusedExpressionId(): string | undefined {
    return this.getState().ui.focus?.id;
  }

  getFocusedExpression(): BasicExpression | undefined {
    const id = this.getFocusedExpressionId();
    return id === undefined ? undefined : this.getExpressionById(id);
  }

  isExpressionFocused(id: string): boolean {
    return this.getFocusedExpressionId() === id;
  }

  /** A line that did not have the focus cannot lose it. */
  setFocusedById(id: string, focused: boolean) {
    if (this.isExpressionFocused(id) === focused) return;
    const last = this.getFocusedExpression();
    // Braille that could not be read is all that the line has.
    if (last && last.latex !== '') this._setBraille(last.id, '');
    this._store.set('ui', { focus: focused ? { type: 'latex-expression', id } : undefined });
  }

  focusPrevById(id: string) {
    const above = this.getExpressionOrder()[this.getExpressionIndex(id) - 1];
    if (above !== undefined) this.setFocusedById(above, true);
  }

  focusNextById(id: string) {
    const below = this.getExpressionOrder()[this.getExpressionIndex(id) + 1];
    if (below === undefined) this.createAtEnd();
    else this.setFocusedById(below, true);
  }

  focusFirstExpression() {
    this.setFocusedById(this.getExpressionOrder()[0], true);
  }

  focusLastExpression() {
    this.setFocusedById(this.getLastExpression().id, true);
  }

  // Results

  getExpressionError(id: string): PackedMessage | string {
    return this._evaluations.get(id)?.error ?? '';
  }

  getExpressionValue(id: string): unknown {
    return this._evaluations.get(id)?.value;
  }

  getExpressionAns(id: string): BasicEvaluation['ans'] {
    return this._evaluations.get(id)?.ans;
  }

  getExpressionAnsId(id: string): string | undefined {
    return this._evaluations.get(id)?.ansId;
  }

  shouldShowEvaluationForExpression(id: string): boolean {
    // Until the engine answers, an emptied line still has its last result.
    if (this.getExpressionLatex(id) === '') return false;
    return this._evaluations.get(id)?.showEvaluation ?? false;
  }

  isRationalizableConstant(id: string): boolean {
    return this._evaluations.get(id)?.isRationalizableConstant ?? false;
  }

  canDisplayEvaluationAsFraction(id: string): boolean {
    return isFractionable(this.getExpressionValue(id));
  }

  // Switches of the engine

  getDegreeMode(): boolean {
    return this.getState().settings.degreeMode;
  }

  setDegreeMode(degreeMode: boolean) {
    this._store.set(['settings', 'degreeMode'], Boolean(degreeMode));
    this._sendLines();
  }

  getFunctionDefinition(): boolean {
    return this.functionDefinition;
  }

  enableFunctionDefinition() {
    this.functionDefinition = true;
    this.reloadState();
  }

  disableFunctionDefinition() {
    this.functionDefinition = false;
    this.reloadState();
  }

  getReplaceRoundWithReciprocal(): boolean {
    return this.replaceRoundWithReciprocal;
  }

  enableReplaceRoundWithReciprocal() {
    this.replaceRoundWithReciprocal = true;
    this.reloadState();
  }

  disableReplaceRoundWithReciprocal() {
    this.replaceRoundWithReciprocal = false;
    this.reloadState();
  }

  // Undo: whether the last change was typing, which goes into one step with the typing before

  markShouldDebounceUndoRedo() {
    this._shouldDebounceUndoRedo = true;
  }

  clearShouldDebounceUndoRedo() {
    this._shouldDebounceUndoRedo = false;
  }

  getShouldDebounceUndoRedo(): boolean {
    return this._shouldDebounceUndoRedo;
  }

  private _setBraille(id: string, braille: string) {
    if (this.getExpressionById(id).braille === braille) return;
    this._store.set(['expressions', id, 'braille'], braille);
  }

  private _sendLines() {
    this._evaluator.clearStatementsAndStartCompleteState();
    for (const [index, id] of this.getExpressionOrder().entries()) {
      // To the engine "a=" is the beginning of a definition; here it asks for the value of a.
      const latex = trimLatex(this.getExpressionLatex(id)).replace(/=$/, '');
      const statement = { type: 'statement', id, index, latex, shouldGraph: false } as const;
      this._evaluator.addStatement(statement as ParsableState);
    }
  }

  private _takeResults(states: Record<string, EvaluationState>) {
    const known = Object.entries(states).filter(([id]) => this.hasExpression(id));
    this._evaluations = new Map(known.map(([id, state]) => [id, readResult(state)]));
    this._chainAnswers();
    this.onEvaluationUpdate?.();
  }

  private _chainAnswers() {
    const order = this.getExpressionOrder();
    for (const [index, id] of order.entries()) {
      const evaluation = this._evaluations.get(id);
      const above = index > 0 ? this._evaluations.get(order[index - 1]) : undefined;
      if (!evaluation || !above) continue;
      if (typeof above.value === 'number') {
        evaluation.ans = above.value;
        evaluation.ansId = order[index - 1];
      } else if (Array.isArray(above.value)) {
        evaluation.ans = '[...]';
      }
    }
  }
}

function readResult(state: EvaluationState): BasicEvaluation {
  const value = state.constant_value ?? state.zero_values?.[0]?.val;
  const isEvaluable = state.is_evaluable === true;
  const isRationalizableConstant = !isEvaluable && isFractionable(state.constant_value);
  return {
    error: state.error,
    value,
    showEvaluation: isEvaluable || isRationalizableConstant || Array.isArray(value),
    isRationalizableConstant,
  };
}

function isFractionable(value: unknown): boolean {
  return typeof value === 'number' && value !== 0 && canDisplayAsFraction(value);
}

function getNextId(ids: readonly string[]): number {
  const numbers = ids
    .filter((id) => /^\d+$/.test(id))
    .map(Number)
    .filter(Number.isSafeInteger);
  return Math.max(-1, ...numbers) + 1;
}

function blankLine(id: string): BasicExpression {
  return { id, latex: '', braille: '', type: 'latex', displayAsFraction: false };
}

function blankState(settings: BasicSettings): BasicState {
  const expressions = makeRecord();
  expressions['1'] = blankLine('1');
  return { expressions, order: ['1'], settings, ui: {} };
}

/** Hosts choose the ids: any text has to be an ordinary key. */
function makeRecord(): BasicState['expressions'] {
  return Object.create(null);
}
