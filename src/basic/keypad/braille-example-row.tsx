import type { BrailleMode } from '#lib/vesko-helpers';
import { toBrailleCells, toTypedBraille } from '#lib/vesko-helpers';
import { Class, For } from '#lmrview';
import StaticMathView from '#lmrview-helpers/static-math-view';

/** The keys to press, the cells that they give, and the math. */
export class BrailleExampleRow extends Class<{
  latex: () => string;
  brailleMode: () => BrailleMode;
}> {
  template() {
    const { latex, brailleMode } = this.props;
    return (
      <tr>
        <td>
          <For each={() => this._getKeys()}>
            <div class="lmr-key-presses">
              {(key: string) => (
                <span class="lmr-key-press">{key.slice(key.indexOf(':') + 1)}</span>
              )}
            </div>
          </For>
        </td>
        <td class="lmr-braille-font">{() => toBrailleCells(latex(), brailleMode())}</td>
        <td>
          <StaticMathView config={{}} latex={latex} />
        </td>
      </tr>
    );
  }

  /** The same key may be pressed twice: its place tells them apart. */
  private _getKeys(): string[] {
    const { latex, brailleMode } = this.props;
    return Array.from(
      toTypedBraille(latex(), brailleMode()),
      (character, index) => `${index}:${character}`,
    );
  }
}
