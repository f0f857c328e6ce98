/** What the rest of the page sees of the math editor: the fields it makes and their options. */
import type { State as FormulaState } from './state';

/** The editor as one object, as it is handed to the views and to host pages. */
export interface MathFieldInterface {
  readonly version: 1;
  /** Sets what holds for the whole page. Called once, before the first field is made. */
  configure(page: PageOptions): void;
  /** Makes an editable field on an element; the element's text is its first LaTeX. */
  makeField(el: HTMLElement, options?: FieldOptions): MathField;
  /** Makes typeset, read-only math on an element; the element's text is its first LaTeX. */
  makeStatic(el: HTMLElement, options?: MathOptions): StaticMath;
  /** The LaTeX that a field gets when a text is pasted into it: plain math, or LaTeX as it stands in texts. */
  readPasted(text: string): string;
  /** A pasted text with each formula of LaTeX in it on a line of its own, without the words beside it. */
  formulaLines(text: string): string;
}

export interface MathOptions {
  /** Names set upright, each with its spoken form: "exp|exponent ln|natural-log log". */
  autoOperatorNames?: string;
  /** Words that turn into symbols and structures while typing: "alpha sqrt sum". */
  autoCommands?: string;
  /** The function that letters in front of a bracket end in, where they are no name by themselves. */
  findFunction?(letters: string): string | undefined;
  /** Whether a name is defined elsewhere, such as "v_{0y}": it stays whole while it is typed. */
  isDefined?(name: string): boolean;
  handlers?: { reflow?(event: { field: StaticMath }): void };
}

export interface FieldOptions extends MathOptions {
  typingAsteriskWritesTimesSymbol?: boolean;
  typingSlashWritesDivisionSymbol?: boolean;
  disableCopyPaste?: boolean;
  /** Makes the element that holds the keyboard focus and receives the keys. */
  makeInput?: () => HTMLElement;
  onCut?(): void;
  onPaste?(): void;
  /** Takes over typed text; without it the text goes into the field. */
  takeTypedText?(text: string): void;
  /** Takes over keys that type nothing; without it the field acts on them. */
  takeKeystroke?(key: string, event: KeyboardEvent): void;
}

export interface PageOptions extends FieldOptions {
  /** Has a screen reader speak a text, through the page's live region. */
  announce(text: string): void;
}

export interface StaticMath {
  readonly id: number;
  /** Free for the owner. */
  data: unknown;
  el(): HTMLElement;
  latex(): string;
  /** Shows other LaTeX; in an editable field the cursor goes to its end. */
  latex(text: string): void;
  /** The typeset content as HTML text. */
  html(): string;
  /** The formula in words. */
  mathspeak(): string;
  getAriaLabel(): string;
  setAriaLabel(text: string): void;
  /** Reports a changed layout to the reflow handler. */
  reflow(): void;
  /** Gives the element back as it was before the field was made. */
  revert(): void;
}

/** A formula with its cursor or selection. Only the editor looks into it. */
export type { FormulaState };

/** A place in a formula, known by what a letter more makes of the LaTeX there. */
export type Cursor = (letter: string) => string;

export interface MathField extends StaticMath {
  /** Types a text, character by character, as the user would. */
  typedText(text: string): void;
  /** Acts on a key such as "Left", "Backspace" or "Ctrl-A". */
  keystroke(key: string, event?: KeyboardEvent): void;
  /** Inserts LaTeX at the cursor, over a selection. */
  write(latex: string): void;
  /** Does what typing the word or character would, such as "sqrt" or "/". */
  cmd(name: string): void;
  /** Shows other LaTeX while the user types: the cursor goes where it differs from the LaTeX before. */
  changeTo(latex: string): void;
  /** The formula before the running edit and now, for the owner's history. */
  getStates(): readonly FormulaState[];
  /** After an undo or redo: the cursor and selection of the state that had the present LaTeX. */
  bringBackCursor(states: readonly FormulaState[]): void;
  /** Absent while something is selected. It still holds when the formula has changed. */
  getCursor(): Cursor | undefined;
  setCursor(cursor: Cursor): void;
  /** The LaTeX of the selection. */
  selectedLatex(): string;
  /** Selects the whole content. */
  select(): void;
  clearSelection(): void;
  moveToRightEnd(): void;
  focus(): void;
  blur(): void;
  /** Puts the cursor at a point of the window. */
  clickAt(x: number, y: number, target?: Element): void;
  /** Mouse presses do nothing while the test answers true. */
  ignoreNextMousedown(test: (event: MouseEvent) => boolean): void;
  getAriaPostLabel(): string;
  /** A text spoken after the formula, when the field has been left alone for the delay (milliseconds). */
  setAriaPostLabel(text: string, delay?: number): void;
}
