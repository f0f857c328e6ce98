/** The field of braille is a widget like the math field, which it stands in for. */
export { default } from '#lmrview-helpers/braille-input';
