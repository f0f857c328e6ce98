export { default } from '#lmrview-helpers/braille-input';
