/** The analysis of one statement: what it was resolved to, and what the page is told of it. */
import { GraphMode } from '#core/types/graphmode';
import type { SamplingView } from './change-set';
import type { EvaluationState as State } from './evaluation-state-record';
import { EvaluationState } from './evaluationstate';
import type { GraphInfo } from './features/getgraphinfo';
import type { Base } from './parsenode/base';
import type { GraphingPolicy, Policy } from './policy';
import type { SymbolFrame } from './symbolframe';
import { workerconfig } from './workerconfig';

export class StatementAnalysis {
  /** Plain data. The analysis may add fields before it hands the record out. */
  readonly evaluationState: State;

  constructor(
    readonly policy: Policy,
    readonly rawTree: Base,
    /** The failure, when there is one. */
    readonly concreteTree: Base,
  ) {
    this.evaluationState = EvaluationState(policy, rawTree, concreteTree);
  }

  /** Binds the definitions of the statement. */
  exportTo(policy: Policy, frame: SymbolFrame): void {
    this.rawTree.exportTo(policy, this.concreteTree, frame);
  }

  // The rest is only for the kinds of calculator that draw.

  graph(view: SamplingView): ReturnType<Base['graph']> {
    return this.rawTree.graph(this.policy as GraphingPolicy, this.concreteTree, view);
  }

  getGraphMode(): GraphMode {
    return this.rawTree.getGraphMode(this.policy as GraphingPolicy, this.concreteTree);
  }

  getGraphInfo(): GraphInfo {
    return this.rawTree.getGraphInfo(this.policy as GraphingPolicy, this.concreteTree);
  }

  /** Whether the curve takes part when intersections are looked for. */
  shouldIntersect(): boolean {
    if (!this.evaluationState.is_graphable || !this.rawTree.userData?.shouldGraph) return false;
    if (!workerconfig.pointsOfInterest) return false;
    const mode = this.getGraphMode();
    return mode === GraphMode.X || mode === GraphMode.Y;
  }
}
