/** The math editor: two-dimensional formulas, typeset and edited in the page, whose text form is LaTeX. */
import './math-editor.css';
import { EditableField } from './field';
import type { MathFieldInterface } from './interface';
import { formulaLines } from './latex-texts';
import { configure, rulesOf } from './options';
import { readPasted } from './plain';
import { StaticField } from './static';
import { writeLatex } from './write';

export type * from './interface';

/** The editor, before the page has configured it. */
export const mathEditor: MathFieldInterface = {
  version: 1,
  configure,
  makeField: (el, options) => new EditableField(el, options),
  makeStatic: (el, options) => new StaticField(el, options),
  readPasted: (text) => writeLatex(readPasted(text, rulesOf({}))),
  formulaLines,
};
