import { MathFieldInterface, pastedProse } from '#lib/math-field';

/** For notes and titles. Of a typeset formula, the browser would paste a line for each sign. */
export const pasteText = (event: ClipboardEvent) => paste(event, (latex) => latex);

/** For labels, which quote their math. */
export const pasteLabel = (event: ClipboardEvent) =>
  paste(event, (latex) => `\`${MathFieldInterface.readPasted(latex)}\``);

function paste(event: ClipboardEvent, write: (latex: string) => string): void {
  const text = pastedProse(event);
  if (!text || !/[\\^_]\(/.test(text)) return;
  event.preventDefault();
  const written = text
    .replace(/\\\((.*?)\\\)/g, (_, latex) => write(latex))
    .replace(/\^\(([^()]+)\)/g, (typed, it) => makeSmall(it, RAISED) ?? typed)
    .replace(/_\(([^()]+)\)/g, (typed, it) => makeSmall(it, LOWERED) ?? typed);
  document.execCommand('insertText', false, written);
}

const RAISED = '⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻ᵃᵇᶜᵈᵉᶠᵍʰⁱʲᵏˡᵐⁿᵒᵖʳˢᵗᵘᵛʷˣʸᶻ';
const LOWERED = '₀₁₂₃₄₅₆₇₈₉₊₋ₐₑₕᵢⱼₖₗₘₙₒₚᵣₛₜᵤᵥₓ';

/** The text in small characters, "ˣ⁺¹" for "x+1", if there are such of all. */
function makeSmall(text: string, characters: string): string | undefined {
  const small = Array.from(text.replace(/[-–]/g, '−'), (sign) =>
    Array.from(characters).find((it) => it.normalize('NFKC') === sign),
  );
  return small.includes(undefined) ? undefined : small.join('');
}
