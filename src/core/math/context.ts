/**
 * The evaluation state of one calculator. Change sets of statements and settings go in; what came of
 * them comes out: evaluation states, graphs and intersections, as far as they changed.
 *
 * A context runs on one thread and knows nothing of the page.
 */
import type { ParsableState } from '#core/graphing-calc/json/state';
import { deepEqual } from '#core/lib/deep-equal';
import { Constant, Seed, Table } from '#parsenodes';
import type {
  ChangeSet,
  ChangeSetResult,
  EvaluationMode,
  SamplingView,
  ViewState,
} from './change-set';
import { updateAnalysis } from './context/analysis-update';
import { attempt } from './context/attempt';
import { type DirtyMarks, isSettled, noDirtyMarks, SymbolMap } from './context/dirty-marks';
import { modes } from './context/modes';
import { readStatement } from './context/read-statement';
import type { KnownFit } from './context/regressions';
import { Deadline } from './deadline';
import { parseError } from './errormsg';
import type { EvaluationState } from './evaluation-state-record';
import { findIntersections, type KnownCrossings } from './findIntersections';
import { dehydrateGraphData } from './functions';
import { getVXSymbolMap, type VXSymbolMap } from './getVXSymbolMap';
import { interpolate, type LabelChunk, parse as parseLabel } from './interpolatedlabel';
import { maybeRational } from './maybe-rational';
import type { Base, ErrorNode } from './parsenode/base';
import { isListNode } from './parsenode/list';
import { validateViewState } from './plotter';
import type { Policy } from './policy';
import type { SketchBranch } from './sketch-branch';
import { StatementAnalysis } from './statementanalysis';
import { SymbolFrame } from './symbolframe';
import { ValueType } from './types';
import { allFeatures, type WorkerConfig, workerconfig } from './workerconfig';

/** The settings of a change set in the order in which they are applied. */
const settings = [
  ['degreeMode', 'setDegreeMode'],
  ['globalRandomSeed', 'setGlobalRandomSeed'],
  ['evaluationMode', 'setEvaluationMode'],
  ['additionalFunctions', 'setAdditionalFunctions'],
  ['restrictedFunctions', 'setRestrictedFunctions'],
  ['forceEnableGeometryFunctions', 'setForceEnableGeometryFunctions'],
  ['distributions', 'setDistributions'],
  ['functionDefinition', 'setFunctionDefinition'],
  ['replaceRoundWithReciprocal', 'setReplaceRoundWithReciprocal'],
] as const;

/** Curves wait this long for their intersections, in milliseconds; others come by themselves. */
const LONGEST_INTERSECTING = 8;

/** In milliseconds. A graph can have many curves; those that can be drawn at all take far less. */
const patienceWithGraph = 10_000;
/** For all of an answer: a page full of slow ones is answered almost as soon as one of them. */
const patienceWithCurves = 3000;

export class Context {
  readonly statements = new Map<string, Base>();
  /** The latest analysis of each statement. */
  readonly analysis = new Map<string, StatementAnalysis>();
  /** The states of the last publication. */
  currentStatus = new Map<string, EvaluationState>();
  readonly currentLabel = new Map<string, LabelChunk[]>();
  /** What this change set has to publish and to graph. */
  readonly unpublishedIds = new Set<string>();
  intersectId?: string;
  viewState?: ViewState;
  dirtyMarks: DirtyMarks = noDirtyMarks();
  readonly symbolMap = new SymbolMap();

  // Settings
  evaluationMode: EvaluationMode = 'graphing';
  policy: Policy = modes.graphing.policy;
  use_degrees = false;
  globalRandomSeedString = '';
  /** Whether a loaded state is evaluated for the first time. */
  initialEvaluation = false;
  additionalFunctions?: readonly string[];
  restrictedFunctions = false;
  forceEnableGeometryFunctions = false;
  functionDefinition = true;
  replaceRoundWithReciprocal = false;
  distributions = true;
  private readonly _features: WorkerConfig = { ...allFeatures };

  /** What the language offers under the settings. */
  parent_frame = new SymbolFrame();
  /** The definitions of the statements. */
  frame = new SymbolFrame();
  /** What regressions see: no parameters of other regressions. */
  regressionFrame = new SymbolFrame();
  /** What the regressions define. */
  fitted = new SymbolFrame();
  /** The latest fit of each regression. */
  readonly fits = new Map<string, KnownFit>();
  /** Rows that fail to define the heading of a table, which therefore keeps it, with what is wrong. */
  readonly overruled = new Map<string, ErrorNode>();
  /** The definitions at the end of the last update. */
  lastFrame = new SymbolFrame();

  /** What finding the intersections took last, in milliseconds. */
  private _intersectingTime = 0;
  private _owesIntersections = false;
  /** What is known of the selected curve in the present view. */
  private _crossings: { target?: StatementAnalysis; viewState?: ViewState; known: KnownCrossings } =
    { known: new WeakMap() };

  constructor() {
    this.invalidate();
  }

  processChangeSet(changeSet: ChangeSet): ChangeSetResult {
    const { syncId, isCompleteState, isUndoRedoState, viewState } = changeSet;
    const answer: ChangeSetResult = {
      syncId,
      isCompleteState,
      statusChanges: emptyRecord(),
      graphChanges: emptyRecord(),
      intersectionChanges: emptyRecord(),
    };
    // Another calculator may have been at work.
    Object.assign(workerconfig, this._features);
    this._setInitialEvaluation(isCompleteState === true && !isUndoRedoState);
    if (isCompleteState) {
      this.statements.clear();
      this.currentLabel.clear();
      this.invalidate();
    }
    if (viewState) this.setViewState(viewState);
    this._applySettings(changeSet);
    this.processStatements(changeSet, answer);
    this.updateAnalysis();
    this._publishAllStatuses(answer);
    this._computeAllLabels();
    this._graphAllChanged(answer, changeSet.intersectId !== undefined);
    this.unpublishedIds.clear();
    return answer;
  }

  processStatements({ statements = {} }: ChangeSet, answer: ChangeSetResult): void {
    for (const [id, state] of Object.entries(statements)) {
      if (state === null) this.removeStatement(id, answer);
      else if (state) this.addStatement(state, answer);
    }
  }

  addStatement(state: ParsableState, answer: ChangeSetResult): void {
    const { id } = state;
    const before = this.statements.get(id);
    this.markAsDirtyRoot(id);
    const rules = {
      disabledFeatures: this.getDisabledFeatures(),
      disallowFrac: this.areFractionsDisallowed(),
    };
    const read = () => readStatement(state, this.policy, rules, before);
    const statement = attempt(id, read, () => unreadable(state));
    if (statement !== before || !isSettled(statement, this.policy, this.frame)) {
      this.markExportsDirty(id);
      this.statements.set(id, statement);
      this.markExportsDirty(id);
      // Others must not take it for the slider that it was.
      this.analysis.delete(id);
    }
    // Its item may be a new one, which knows nothing yet.
    this.currentStatus.delete(id);
    if (before instanceof Table) {
      const columns = new Set(statement.getAllIds());
      for (const column of before.getAllIds()) {
        if (!columns.has(column)) answer.graphChanges[column] = undefined;
      }
    }
    const { label } = state as { label?: string };
    if (label) this.currentLabel.set(id, parseLabel(label));
    else this.currentLabel.delete(id);
  }

  removeStatement(id: string, answer: ChangeSetResult): void {
    const statement = this.statements.get(id);
    if (!statement) return;
    this.markAsDirtyRoot(id);
    this.markExportsDirty(id);
    for (const partId of statement.getAllIds()) answer.graphChanges[partId] = undefined;
    this.currentLabel.delete(id);
    this.statements.delete(id);
    this.analysis.delete(id);
    this.fits.delete(id);
    this.overruled.delete(id);
  }

  /** The names of the node classes that formulas may not use. */
  getDisabledFeatures(): string[] {
    const allowed = new Set<string>();
    if (this.additionalFunctions?.includes('exponent')) allowed.add('Exponent');
    if (this.additionalFunctions?.includes('percent')) allowed.add('PercentOf');
    const disabled = this.policy.disabledFeatures().filter((name) => !allowed.has(name));
    return this.functionDefinition ? disabled : [...disabled, 'FunctionDefinition'];
  }

  areFractionsDisallowed(): boolean {
    const isFourFunction =
      this.evaluationMode === 'fourFunction' ||
      this.evaluationMode === 'singleExpressionFourFunction';
    return isFourFunction && !this.additionalFunctions?.includes('fraction');
  }

  // Settings. Each changes what formulas mean, so that everything is analysed again.

  private _applySettings(changeSet: ChangeSet): void {
    for (const [key, setter] of settings) {
      if (!Object.hasOwn(changeSet, key)) continue;
      (this[setter] as (value: unknown) => void).call(this, changeSet[key]);
    }
    for (const name of Object.keys(allFeatures) as (keyof WorkerConfig)[]) {
      const value = changeSet[name];
      if (value !== undefined) this.setWorkerConfigProperty(name, value);
    }
    if (Object.hasOwn(changeSet, 'intersectId')) this.intersectId = changeSet.intersectId;
  }

  setViewState(viewState: ViewState): void {
    if (deepEqual(viewState, this.viewState)) return;
    this.viewState = viewState;
    for (const id of this.statements.keys()) this.unpublishedIds.add(id);
  }

  setDegreeMode(isOn: boolean): void {
    this.use_degrees = isOn;
    this.invalidate();
  }

  /** Only what depends on random numbers is analysed again. */
  setGlobalRandomSeed(seed = ''): void {
    this.globalRandomSeedString = seed;
    this.parent_frame.set('globalRandomSeed', new Seed(seed));
    this.dirtyMarks.symbols.add('globalRandomSeed');
  }

  /** Only what depends on sliders that play once is analysed again. */
  private _setInitialEvaluation(isInitial: boolean): void {
    if (isInitial === this.initialEvaluation) return;
    this.initialEvaluation = isInitial;
    this.parent_frame.set('initialEvaluation', flag(isInitial));
    this.dirtyMarks.symbols.add('initialEvaluation');
  }

  setEvaluationMode(mode: EvaluationMode): void {
    this.evaluationMode = mode;
    this.policy = modes[mode].policy;
    this.invalidate();
  }

  setAdditionalFunctions(names: readonly string[] | undefined): void {
    this.additionalFunctions = names;
    this.invalidate();
  }

  setRestrictedFunctions(isOn: boolean): void {
    this.restrictedFunctions = isOn;
    this.invalidate();
  }

  setForceEnableGeometryFunctions(isOn: boolean): void {
    this.forceEnableGeometryFunctions = isOn;
    this.invalidate();
  }

  setDistributions(isOn: boolean): void {
    this.distributions = isOn;
    this.invalidate();
  }

  setFunctionDefinition(isOn: boolean): void {
    this.functionDefinition = isOn;
    this.invalidate();
  }

  setReplaceRoundWithReciprocal(isOn: boolean): void {
    this.replaceRoundWithReciprocal = isOn;
    this.invalidate();
  }

  setWorkerConfigProperty(name: keyof WorkerConfig, value: boolean): void {
    if (this._features[name] === value) return;
    this._features[name] = value;
    workerconfig[name] = value;
    this.invalidate();
  }

  getViewState(): SamplingView | undefined {
    if (!this.viewState) return undefined;
    const multiplier = this.parent_frame.get('trigAngleMultiplier');
    const trigAngleMultiplier = multiplier instanceof Constant ? Number(multiplier.asValue()) : 1;
    return { ...this.viewState, trigAngleMultiplier, deadline: new Deadline(patienceWithCurves) };
  }

  // Analysis

  /** Forgets all results and definitions; the next update analyses every statement. */
  invalidate(): void {
    for (const id of this.statements.keys()) this.markAsDirtyRoot(id);
    this.currentStatus.clear();
    this.analysis.clear();
    this.parent_frame = modes[this.evaluationMode].getFrame({
      restrictedFunctions: this.restrictedFunctions,
      forceEnableGeometryFunctions: this.forceEnableGeometryFunctions,
      replaceRoundWithReciprocal: this.replaceRoundWithReciprocal,
      distributions: this.distributions,
      additionalFunctions: this.additionalFunctions,
      trigAngleMultiplier: new Constant(this.use_degrees ? Math.PI / 180 : maybeRational(1, 1)),
      initialEvaluation: flag(this.initialEvaluation),
      globalRandomSeed: new Seed(this.globalRandomSeedString),
    });
    this.frame = this.parent_frame.derive();
    this.regressionFrame = this.parent_frame.derive();
    this.fitted = this.parent_frame.derive();
    this.fits.clear();
    this.overruled.clear();
    this.lastFrame = this.parent_frame.derive();
  }

  /** Takes out the definitions of the statements. Those of the regressions hold. */
  forgetDefinitions(symbols: Iterable<string>): void {
    for (const symbol of symbols) {
      const found = this.fitted.getOwn(symbol);
      if (found) this.frame.set(symbol, found);
      else this.frame.delete(symbol);
    }
  }

  markAsDirtyRoot(id: string): void {
    this.dirtyMarks.ids.add(id);
  }

  /** The definitions of the statement are about to change. */
  markExportsDirty(id: string): void {
    const statement = this.statements.get(id);
    if (!statement) return;
    const { symbols } = this.dirtyMarks;
    for (const symbol of statement.getLegalExports(this.policy)) symbols.add(symbol);
  }

  updateAnalysis(): void {
    updateAnalysis(this);
  }

  getFrame(): SymbolFrame {
    this.updateAnalysis();
    return this.frame;
  }

  getAnalysis(): ReadonlyMap<string, StatementAnalysis> {
    this.updateAnalysis();
    return this.analysis;
  }

  getEvaluationState(id: string): EvaluationState | undefined {
    return this.getAnalysis().get(id)?.evaluationState;
  }

  /** What defines and uses each symbol, for callers outside. */
  getVXSymbolMap(): VXSymbolMap {
    return getVXSymbolMap(this);
  }

  // Results

  private _publishAllStatuses({ statusChanges }: ChangeSetResult): void {
    const published = this.currentStatus;
    this.currentStatus = new Map();
    for (const id of this.unpublishedIds) {
      const state = this.analysis.get(id)?.evaluationState;
      if (!state) continue;
      this.currentStatus.set(id, state);
      if (!deepEqual(state, published.get(id))) statusChanges[id] = state;
    }
  }

  /** Labels can show values, so that any change may change them. */
  private _computeAllLabels(): void {
    for (const [id, label] of this.currentLabel) {
      const analysis = this.analysis.get(id);
      if (!analysis) continue;
      const { rawTree: statement, concreteTree } = analysis;
      const labels = Array.from({ length: countPoints(concreteTree) }, (_, index) =>
        interpolate(label, this.frame, index),
      );
      if (deepEqual(labels, statement.computedLabels)) continue;
      statement.computedLabels = labels;
      this.unpublishedIds.add(id);
    }
  }

  private _graphAllChanged(answer: ChangeSetResult, isTargetNew: boolean): void {
    const view = this.getViewState();
    if (!view || !validateViewState(view)) return;
    for (const id of this.unpublishedIds) {
      const analysis = this.analysis.get(id);
      if (!analysis) continue;
      const draw = () => analysis.graph(view);
      const fail = () => this._failToDraw(id, analysis, answer);
      const graph = isDrawn(analysis) ? attempt(id, draw, fail, patienceWithGraph) : undefined;
      for (const partId of analysis.rawTree.getAllIds()) {
        const branches = graph instanceof Map ? graph.get(partId) : graph;
        if (branches) dehydrateGraphData(branches);
        answer.graphChanges[partId] = branches;
      }
    }
    // Any curve that changed or went away may have met the target.
    const areCurvesNew = Object.keys(answer.graphChanges).length > 0;
    if (areCurvesNew && this._intersectingTime > LONGEST_INTERSECTING) {
      this._owesIntersections = true;
      this._intersectingTime = 0;
      answer.owesIntersections = true;
    } else if (areCurvesNew || isTargetNew || this._owesIntersections) {
      this._updateIntersections(answer, view);
    }
  }

  /** What could be analysed but not drawn, such as a formula too deep for the call stack, says so. */
  private _failToDraw(
    id: string,
    { rawTree }: StatementAnalysis,
    { statusChanges }: ChangeSetResult,
  ): SketchBranch[] {
    const failure = new StatementAnalysis(this.policy, rawTree, parseError());
    this.analysis.set(id, failure);
    this.currentStatus.set(id, failure.evaluationState);
    statusChanges[id] = failure.evaluationState;
    return [];
  }

  private _updateIntersections({ intersectionChanges }: ChangeSetResult, view: SamplingView): void {
    this._owesIntersections = false;
    const id = this.intersectId;
    if (id === undefined) return;
    const start = performance.now();
    const { analysis, viewState } = this;
    const target = analysis.get(id);
    if (target !== this._crossings.target || viewState !== this._crossings.viewState) {
      this._crossings = { target, viewState, known: new WeakMap() };
    }
    const find = () => findIntersections(analysis, view, id, this._crossings.known);
    intersectionChanges[id] = target?.shouldIntersect() ? attempt(id, find, () => []) : [];
    this._intersectingTime = performance.now() - start;
  }
}

/** Ids come from users and hosts: one like "__proto__" must be an ordinary key. */
function emptyRecord<Value>(): Record<string, Value> {
  return Object.create(null);
}

function flag(isOn: boolean): Constant {
  return new Constant(maybeRational(isOn ? 1 : 0, 1));
}

function unreadable(state: ParsableState): Base {
  const statement = parseError();
  statement.userData = { ...state };
  return statement;
}

function countPoints(tree: Base): number {
  const isPointList = isListNode(tree) && tree.valueType === ValueType.ListOfPoint;
  return isPointList ? tree.length : 1;
}

/** A hidden point still shows its label. */
function isDrawn({ rawTree, evaluationState }: StatementAnalysis): boolean {
  const { is_graphable, expression_type } = evaluationState;
  const isPoint = expression_type === 'SINGLE_POINT' || expression_type === 'POINT_LIST';
  const { shouldGraph, showLabel } = rawTree.userData ?? {};
  return (
    rawTree instanceof Table || Boolean(is_graphable && (shouldGraph || (showLabel && isPoint)))
  );
}
