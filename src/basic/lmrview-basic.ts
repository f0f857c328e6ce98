import { KeyHolderView } from '#keypad/lmrview-keypad';
import { type BrailleMode, toBrailleCells } from '#lib/vesko-helpers';
import type { BasicController } from './controller';
import type { BasicModel } from './model';

/** The base of all views of a basic calculator. */
export abstract class LMRViewBasic<Props extends object = object> extends KeyHolderView<
  BasicController,
  Props
> {
  protected model!: BasicModel;

  override init() {
    super.init();
    this.model = this.controller.model;
  }

  /** What the user wrote. Without variables, "x" says times, and so does the Cyrillic letter like it. */
  protected readTimes(text: string, mode: BrailleMode = 'none'): string {
    if (!this.controller.isFourFunctionCalc()) return text;
    return mode === 'none'
      ? text.replace(/[xх]/gi, '×')
      : text.replaceAll('⠭', toBrailleCells('\\times', mode));
  }
}
