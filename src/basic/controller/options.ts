import type { BrailleMode } from '#lib/vesko-helpers';
import type { AdditionalFunction, BasicEvaluationMode } from '../model';

/** How a host page wants a basic calculator to be, complete with the defaults. */
export interface BasicOptions {
  language: string;
  /** The letters stand as on a keyboard, not by the alphabet. */
  qwertyKeyboard: boolean;
  /** Links that open a window are shown. */
  links: boolean;
  degreeMode: boolean;
  settingsMenu: boolean;
  invertedColors: boolean;
  /** Colours are "#" with 3 or 6 digits. */
  backgroundColor: string;
  textColor: string;
  brailleMode: BrailleMode;
  /** Cells are typed as chords of six keys. */
  sixKeyInput: boolean;
  brailleControls: boolean;
  brailleExpressionDownload: boolean;
  projectorMode: boolean;
  /** Lines take no more LaTeX than `EXPRESSION_SIZE_LIMIT`. */
  capExpressionSize: boolean;
  functionDefinition: boolean;
  /** The size of the host's element is followed. */
  autosize: boolean;
  evaluationMode: BasicEvaluationMode;
  /** No undo, no clipboard, no blanks. */
  restrictedEditing: boolean;
  /** At most two. */
  additionalFunctions: AdditionalFunction[];
  typingSlashWritesDivisionSymbol: boolean;
  typingAsteriskWritesTimesSymbol: boolean;
  /** Results can be shown as fractions. */
  decimalToFraction: boolean;
  replaceCommaWith10Exp: boolean;
  replaceRoundWithReciprocal: boolean;
}
