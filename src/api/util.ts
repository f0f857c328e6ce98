/** What the public objects of all calculators share. */
import { warn } from '#lib/console';

/** Also for an element of another window. */
export function isElement(value: unknown): value is HTMLElement {
  return (value as Partial<Node> | undefined)?.nodeType === 1;
}

/** The code to use for a language that a host names. */
export function validateLanguage(code: string): string {
  if (code !== 'es-ES') return code;
  warn("{language: 'es-ES'} has been deprecated. Proceeding with {language: 'es'}");
  return 'es';
}
