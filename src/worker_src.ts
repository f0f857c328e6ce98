/**
 * The program of the evaluation threads as text, so that a host page needs no second file. The build
 * takes it from the page's own script, which holds the engine already.
 */
export { default } from 'program:worker/program';
