/** A live picture of the selected graph beside its row, with the button that opens it. */
import './graph-preview.css';
import type { GraphingCalculator } from '#api/graphing';
import type { GraphState } from '#core/graphing-calc/json/state';
import { notify } from '#crash_reporter';
import type { MessageLookup } from '#lib/fluent-bundle-sequence';
import { Class, If } from '#lmrview';
import { LoadGraphView } from './load-graph-view';

export type MakeAPI = (element: HTMLElement) => Pick<GraphingCalculator, 'resize' | 'destroy'> & {
  /** Throws for what cannot be read, where the public object only warns the developer. */
  _calc: Pick<GraphingCalculator['_calc'], 'setState'>;
};

interface GraphPreviewProps {
  /** The selected row. */
  alignToNode: () => HTMLElement | undefined;
  getTitle: () => string;
  getGraphData: () => string | GraphState | undefined;
  didDataLoadFail: () => boolean;
  requestLoadGraphData: () => void;
  onCancel: () => void;
  onOpenGraph: () => void;
  getOpenText: () => string;
  makeAPI: MakeAPI;
  s: MessageLookup;
}

/** Between the tip of the arrow and the top of the popover, while there is room. */
const arrowTop = 60;
const windowMargin = 10;

export class GraphPreview extends Class<GraphPreviewProps> {
  private _calculator: ReturnType<MakeAPI> | undefined;
  private _lastState: string | GraphState | undefined;
  /** The last state cannot be read. */
  private _isBroken = false;

  template() {
    const { getTitle, getGraphData, didDataLoadFail, requestLoadGraphData } = this.props;
    const { onCancel, onOpenGraph, getOpenText, s } = this.props;
    const isLoaded = () => Boolean(getGraphData()) && !this._isBroken;
    return (
      <div class="graph-preview">
        <div class="active-arrow" />
        <div class="lmr-preview-bar">
          <div class="lmr-btn lmr-action-cancel" role="button" tabindex="0" onTap={onCancel}>
            {() => s('account-shell-button-mygraphs-cancel')}
          </div>
          <h4>{getTitle}</h4>
        </div>
        <div class="preview-graph-area">
          <If predicate={() => !isLoaded()}>
            {() => (
              <LoadGraphView
                didDataLoadFail={() => this._isBroken || didDataLoadFail()}
                onCancel={onCancel}
                requestLoadGraphData={requestLoadGraphData}
                s={s}
              />
            )}
          </If>
          <div class={() => ({ 'lmr-preview-calculator': true, 'lmr-visible': isLoaded() })} />
          <div
            class={() => ({
              'screenshot-clickjack': true,
              'lmr-action-open-graph': true,
              'lmr-visible': isLoaded(),
            })}
            onTap={() => {
              if (isLoaded()) onOpenGraph();
            }}
          >
            <div class="lmr-open-graph-btn lmr-btn-green" role="button" tabindex="0">
              {getOpenText}
            </div>
          </div>
        </div>
      </div>
    );
  }

  override didMount() {
    this._place();
    const element = this.findRootNode().querySelector<HTMLElement>('.lmr-preview-calculator')!;
    // It is a picture: keys stay out of it.
    element.inert = true;
    this._calculator = this.props.makeAPI(element);
    this._showState();
  }

  override didUpdate() {
    this._place();
    this._showState();
  }

  override willUnmount() {
    this._calculator?.destroy();
    this._calculator = undefined;
  }

  private _showState() {
    const state = this.props.getGraphData();
    if (!this._calculator || state === this._lastState) return;
    this._lastState = state;
    const wasBroken = this._isBroken;
    try {
      this._calculator._calc.setState(state as GraphState);
      this._isBroken = false;
    } catch (error) {
      notify(error);
      this._isBroken = true;
    }
    this._calculator.resize();
    if (this._isBroken !== wasBroken) this.update();
  }

  /** The arrow points at the middle of the row, also when the window is too low for the popover. */
  private _place() {
    const popover = this.findRootNode();
    const arrow = popover.querySelector<HTMLElement>('.active-arrow')!;
    const row = this.props.alignToNode()?.getBoundingClientRect();
    const highest = window.innerHeight - popover.offsetHeight - windowMargin;
    const ideal = row && row.top + row.height / 2 - arrowTop;
    const top = ideal === undefined ? 0 : Math.min(ideal, highest);
    popover.style.top = `${top}px`;
    const shift = ideal === undefined ? 0 : ideal - top;
    arrow.style.top = `${arrowTop + shift - popover.clientTop}px`;
  }
}
