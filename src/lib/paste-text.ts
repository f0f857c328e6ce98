import { MathFieldInterface, pastedProse } from '#lib/math-field';

/** For notes and titles. Of a typeset formula, the browser would paste a line for each sign. */
export const pasteText = (event: ClipboardEvent) => paste(event, (latex) => latex);

/** For labels, which quote their math. */
export const pasteLabel = (event: ClipboardEvent) =>
  paste(event, (latex) => `\`${MathFieldInterface.readPasted(latex)}\``);

function paste(event: ClipboardEvent, write: (latex: string) => string): void {
  const text = pastedProse(event);
  if (!text?.includes('\\(')) return;
  event.preventDefault();
  const written = text.replace(/\\\((.*?)\\\)/g, (_, latex) => write(latex));
  document.execCommand('insertText', false, written);
}
