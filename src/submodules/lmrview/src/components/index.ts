/** The components that change the structure of the page, and the controlled inputs. */
export { For } from './for';
export { Checkbox, Input, Textarea } from './inputs';
export { If, IfDefined, IfElse, Switch, SwitchUnion } from './switch';
