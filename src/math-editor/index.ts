/** The math editor: two-dimensional formulas, typeset and edited in the page, whose text form is LaTeX. */
import type { MathFieldInterface } from './interface';

export type * from './interface';

/** The editor, before the page has configured it. */
export const mathEditor: MathFieldInterface = {
  version: 1,
  configure() {
    throw new Error('The math editor is being written.');
  },
  makeField() {
    throw new Error('The math editor is being written.');
  },
  makeStatic() {
    throw new Error('The math editor is being written.');
  },
};
