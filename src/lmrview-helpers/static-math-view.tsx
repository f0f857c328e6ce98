/** Typeset, read-only math. */
import $ from 'jquery';
import conditionalBlur from '#lib/conditional_blur';
import { MathFieldInterface, type MathOptions, type StaticMath } from '#lib/math-field';
import { Class, type LMRElement, type LMRView } from '#lmrview';

interface StaticMathProps {
  /** Read once, when the view is mounted. */
  config: () => MathOptions;
  latex: () => string;
  /** Without it the editor's own label stays: the formula in words. */
  getAriaLabel?: () => string;
  /** The math shown has changed. */
  onReflow?: () => void;
}

/** With exactly one child, the child shows the math. */
export default class StaticMathView extends Class<StaticMathProps> {
  private _field: StaticMath | undefined;
  private _lastLatex: string | undefined;

  template() {
    return this.children?.length === 1 ? (this.children[0] as LMRElement | LMRView) : <div />;
  }

  override didMount() {
    const host = this.findRootNode();
    this._field = MathFieldInterface.makeStatic(host, this.props.config());
    host.classList.add('lmr-static-math-view');
    $(host).on('lmr-tapstart', conditionalBlur);
    this._refresh();
  }

  override didUpdate() {
    this._refresh();
  }

  private _refresh(): void {
    const { getAriaLabel, latex, onReflow } = this.props;
    const field = this._field;
    if (!field) return;
    const label = getAriaLabel?.();
    if (label !== undefined && label !== field.getAriaLabel()) field.setAriaLabel(label);
    const newLatex = latex();
    if (newLatex === this._lastLatex) return;
    this._lastLatex = newLatex;
    field.latex(newLatex);
    onReflow?.();
  }
}
