/** What is written after a dot: a coordinate, a function of the receiver, or a factor. */
import { Expression } from './expression';

/** The arguments are the receiver and the member. */
export class DotAccess extends Expression {}

/** The arguments are the receiver, the member and the exponent. */
export class DotAccessExponent extends Expression {}
