/** The results of a test or of a summary of data, one below the other. */
import './result-table.css';
import { getMathspeakFromText } from '#lib/mathspeak';
import type { LMRElement, LMRView } from '#lmrview';
import StaticMathView from '#lmrview-helpers/static-math-view';

export interface ResultRow {
  /** What a screen reader calls the value. */
  name: string;
  head: LMRElement | LMRView;
  latex: () => string;
}

export function renderResultTable(rows: ResultRow[]) {
  return (
    <table class="lmr-result-table">
      <tbody>
        {rows.map(({ name, head, latex }) => (
          <tr>
            <td>
              <div
                class="lmr-value"
                role="textbox"
                aria-readonly="true"
                tabindex="0"
                aria-label={() => `${name}: ${getMathspeakFromText(`\`${latex()}\``)}`}
              >
                {head}
                <span class="lmr-evaluation">
                  <StaticMathView config={{}} latex={latex} />
                </span>
              </div>
            </td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}
