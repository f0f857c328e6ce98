/** The math editor as the page uses it: configured, for every view that shows math. */
import '#math_field_config';

export { mathEditor as MathFieldInterface } from '#math-editor';
export { withPlainShapes } from '#math-editor/characters';
export { holdsLatex } from '#math-editor/clipboard';
export type {
  Cursor,
  FieldOptions,
  FormulaState,
  MathField,
  MathOptions,
  StaticMath,
} from '#math-editor/interface';
export { withCommands } from '#math-editor/latex-texts';
export { withoutListMarks } from '#math-editor/list-marks';
export { FORMULA, writeFormula } from '#math-editor/page-formulas';
export { getHtml, isFootnote, isFromTable, readPage } from '#math-editor/page-html';
export { pastedProse, pastedText } from '#math-editor/page-texts';
