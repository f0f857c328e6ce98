import { Expression } from './expression';

/**
 * `f(a)^c`: a power of the call, or f times a power. It is settled once it is known what f is. The
 * arguments are the name, the argument and the exponent.
 */
export class FunctionExponent extends Expression {}
