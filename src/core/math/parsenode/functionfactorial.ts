import { Expression } from './expression';

/** `f(a)!`: the factorial of the call, or f times a factorial. The arguments are the name and a. */
export class FunctionFactorial extends Expression {}
