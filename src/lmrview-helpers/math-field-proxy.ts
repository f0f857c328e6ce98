/**
 * A math field of the calculator, for the host page. What is changed through it reaches the
 * calculator as if the user had typed it.
 */
import type { MathField } from '#lib/math-field';
import MathFieldView from './math-field-view';

/**
 * Getters and cursor methods go straight to the field. Those that change the math (`latex` with a
 * text, `cmd`, `write`, `typedText`) also make the view report the new LaTeX, because the field
 * alone does not tell the owner.
 */
export class MathFieldProxy {
  readonly id: number;
  readonly data: unknown;

  constructor(readonly mathField: MathField) {
    this.id = mathField.id;
    this.data = mathField.data;
  }

  /**
   * The view is found by the element of the field. After it is unmounted it has let go of its
   * field, and the call does nothing.
   */
  simulateUserChangedLatex() {
    MathFieldView.simulateUserChangedLatex(this.mathField);
  }

  simulateKeypress(key: string) {
    MathFieldView.simulateKeypress(this.mathField, key);
  }

  latex(): string;
  latex(text: string): void;
  /**
   * Only `undefined` reads: an empty string is a text to set and empties the field.
   */
  latex(text?: string): string | undefined {
    if (text === undefined) return this.mathField.latex();
    this.mathField.latex(text);
    // This has to follow the change, since the view reports what the field holds at this moment.
    this.simulateUserChangedLatex();
    return undefined;
  }

  reflow() {
    this.mathField.reflow();
  }

  el(): HTMLElement {
    return this.mathField.el();
  }

  getAriaLabel(): string {
    return this.mathField.getAriaLabel();
  }

  setAriaLabel(text: string) {
    this.mathField.setAriaLabel(text);
  }

  html(): string {
    return this.mathField.html();
  }

  mathspeak(): string {
    return this.mathField.mathspeak();
  }

  select() {
    this.mathField.select();
  }

  moveToRightEnd() {
    this.mathField.moveToRightEnd();
  }

  cmd(name: string) {
    this.mathField.cmd(name);
    this.simulateUserChangedLatex();
  }

  write(latex: string) {
    this.mathField.write(latex);
    this.simulateUserChangedLatex();
  }

  /**
   * Unlike the other calls this one does not touch the field itself: an owner with
   * `onUserPressedKey` gets the key instead, and the math stays until that owner changes it.
   */
  keystroke(key: string) {
    this.simulateKeypress(key);
  }

  typedText(text: string) {
    this.mathField.typedText(text);
    this.simulateUserChangedLatex();
  }

  clearSelection() {
    this.mathField.clearSelection();
  }

  getAriaPostLabel(): string {
    return this.mathField.getAriaPostLabel();
  }

  setAriaPostLabel(text: string, delay?: number) {
    this.mathField.setAriaPostLabel(text, delay);
  }

  blur() {
    this.mathField.blur();
  }

  focus() {
    this.mathField.focus();
  }

  revert() {
    this.mathField.revert();
  }

  ignoreNextMousedown(test: (event: MouseEvent) => boolean) {
    this.mathField.ignoreNextMousedown(test);
  }

  clickAt(x: number, y: number, target?: Element) {
    this.mathField.clickAt(x, y, target);
  }
}
