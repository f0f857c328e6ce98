/** The program of the evaluation threads as text, so that a host page needs no second file. */
export { default } from 'program:worker/program';
