/**
 * Formulas of web pages and documents. The plain text of a copy has lost their shape: a raised 5 makes "105" of
 * "10⁵", and a typeset formula is a line for each of its characters. The HTML that comes with it has the shape.
 *
 * Both have the same signs in the same order, but for a few. So the plain text is gone through along the HTML, keeps
 * its lines and blanks, and gets exponents, indices and formulas. Where the signs differ, it stays as it is.
 */
import { FIELD, fitPage, withoutBlanks } from './fit-page';
import { FORMULA, writeFormula } from './page-formulas';
import { getHtml, isFootnote, isLate, readPage, startClock } from './page-html';

/** What the HTML has where the plain text may have lost something. */
const SHAPE =
  /<(?:su[bp]|math|mjx|m[in]|input|select)\b|vertical-align: ?su[bp]|"(?:mjx-)?m(?:ord|[in]")|data-mathml/i;

/** Two parts, of which nobody knows whether they were a fraction or a power: they become two formulas. */
const TORN = 'body > :first-child:not(mo) + :is(mn, mrow):last-child';

/** What a part of a formula has. */
const SIGN = '.mord, .mi, .mn, .mjx-mi, .mjx-mn, mi, mn';

/** The field and the list ask for the same one. */
const texts = new WeakMap<ClipboardEvent, string | undefined>();

const getPlain = (event: ClipboardEvent) => event.clipboardData?.getData('text/plain') ?? '';

/** The text of a paste, with its exponents, indices and typeset formulas. */
export function pastedText(event: ClipboardEvent): string {
  return pastedProse(event)?.replace(/.+/g, joinFormula) ?? getPlain(event);
}

/** The same with each typeset formula between "\(" and "\)". Nothing where the plain text says it all. */
export function pastedProse(event: ClipboardEvent): string | undefined {
  if (!texts.has(event)) {
    startClock();
    texts.set(event, shapedText(getPlain(event), getHtml(event)));
  }
  return texts.get(event);
}

/** Letters of formulas, which some browsers copy as "𝑥" though the page has "x". */
const MATH_LETTERS = /[ℎ\u{1d400}-\u{1d7ff}]/gu;
const withOrdinaryLetters = (text: string) =>
  text.replace(MATH_LETTERS, (it) => it.normalize('NFKC'));

function shapedText(text: string, html: string): string | undefined {
  const body = SHAPE.test(html) && readPage(withOrdinaryLetters(html));
  if (!body) return undefined;
  const plain = withOrdinaryLetters(text);
  // Who begins to select amid a formula copies only its parts: they count as drawn formulas.
  if (!body.querySelector(FORMULA) && body.querySelector(SIGN)) {
    const areLayers = (body.children[1] as HTMLElement | undefined)?.style.top;
    for (const it of body.querySelector(TORN) ? body.children : [body]) {
      it.className = areLayers ? 'katex-html vlist' : 'katex-html';
    }
  }
  if (!fitPage(body, plain)) return undefined;
  const reader = new PageReader(plain.replaceAll('\r', ''));
  reader.read(body);
  return isLate() ? undefined : reader.end();
}

/** What an exponent or index stands behind, or the lowered 2 of "x/₂". */
const VALUE = /[\p{L}\p{N}%)\]/⁄|!′∫∑∏]$/u;
/** Not "[1]", a footnote, nor "°", nor what begins a line or cell. */
const SCRIPT = /^[^\S\t\n]*[-−–+±]?[\p{L}\p{N}(|.√]/u;
/** The 1 of "2½", which is written as 2<sup>1</sup>/<sub>2</sub>. */
const NUMERATOR = /(?<=\d)\^\(\s*(\d+)\)(?=[/⁄]_)/g;
/** The lowered 2 of "x/₂", which is no index. */
const DENOMINATOR = /[/⁄][_^]\(/g;
/** What a raised digit before it belongs to, unless that stands right behind a value: "³√x" and "²log(x)". */
const OWNER = /^ ?(?:√|log)/;
const INDEX = /\^\((\s*)(\d)\)(?= ?(?:√|log))/g;
/** Other elements part what is in them from what is beside them. */
const INLINE = `:is(span, mjx-container, ${FIELD}):not([display], [style*="display: block"]), sub, sup`;

const WORD = /\p{L}{2}/u;

/** Goes through the signs of the plain text along the HTML. */
class PageReader {
  private _text = '';
  /** Each with the blanks before it. */
  private readonly _signs: string[];
  private _at = 0;
  /** How the last sign is raised and lowered: "^" in an exponent, "^_" in an index there. */
  private _place = '';
  /** What the HTML has between the last sign and the next. */
  private _gap = '';
  /** Whether the last sign was of a formula or field, beside which browsers break the line. */
  private _wasApart = false;
  /** Whether it was of a formula that is drawn without any. */
  private _wasBare = false;

  constructor(plain: string) {
    this._signs = plain.match(/\s*\S|\s+$/g) ?? [];
  }

  read(node: Node, place = ''): void {
    if (isLate()) return;
    if (node instanceof Text) this._add(node, place);
    if (!(node instanceof Element)) return;
    if (node.matches(FORMULA)) this._add(node, place, writeFormula(node));
    else if (isFootnote(node)) this._add(node, place, '');
    else {
      const inner = this._findPlace(node as HTMLElement, place);
      const edge = node.matches(INLINE) ? '' : node.matches('td, th') ? '\t' : '\n';
      this._gap += edge;
      for (const it of node.childNodes) this.read(it, inner);
      this._gap += edge;
      if (node.matches(FIELD) && node.textContent === '') this._endPart(node);
    }
  }

  /** Firefox leaves out what stands in fields. What is beside them may not run together. */
  private _endPart(field: Element): void {
    const next = this._signs[this._at] ?? '\n';
    if (next.includes('\n') || field.closest('td')) return;
    this._goTo('');
    this._text += '\n';
  }

  /** The text with all brackets closed. */
  end(): string {
    this._goTo('');
    // There may be empty cells at the end. Behind a formula, browsers add tabs of their own.
    if (!this._wasApart) this._text += this._signs.slice(this._at).join('').split('\n')[0];
    return this._text
      .replace(NUMERATOR, ' $1')
      .replace(DENOMINATOR, '/(')
      .replace(INDEX, (_, blanks, digit) => blanks + '⁰¹²³⁴⁵⁶⁷⁸⁹'[digit]);
  }

  /** Adds a text or formula. Of what has empty LaTeX, only the blanks before it stay: it may begin a line. */
  private _add(node: Node, place: string, latex?: string): void {
    const content = node.textContent!;
    const isApart =
      node instanceof Element || (!!node.parentElement?.matches(FIELD) && this._joins(content));
    const [, blanks, signs] = /^(\s*)(.*)$/s.exec(this._take(node))!;
    if (/^\s/.test(content)) this._gap += ' ';
    const isBare = signs === '';
    if (isBare && !latex) return;
    this._goTo(place);
    if (isBare || this._wasBare) this._text += /\n/.exec(this._gap) ?? this._gap.slice(0, 1);
    else this._text += isApart || this._wasApart ? fitBlanks(blanks, this._gap) : blanks;
    this._text += latex?.replace(/.+/g, '\\($&\\)') ?? signs;
    this._gap = /\s$/.test(content) ? ' ' : '';
    this._wasApart = isApart;
    this._wasBare = isBare;
  }

  /** Whether what stands in a field is part of its line: "y = 2x" and "yes" are not one formula. */
  private _joins(content: string): boolean {
    const line = this._text.slice(this._text.lastIndexOf('\n') + 1);
    return !WORD.test(content) || WORD.test(line) || line.includes('\\(');
  }

  /** The signs of a node, as the plain text has them. */
  private _take(node: Node): string {
    const start = this._at;
    this._at += withoutBlanks(node.textContent!).length;
    return this._signs.slice(start, this._at).join('');
  }

  /** The place of what is in an element that stands in the given one. */
  private _findPlace(node: HTMLElement, place: string): string {
    const [script] = /\bsu[bp]/.exec(`${node.localName} ${node.style.verticalAlign}`) ?? [];
    // Some programs write an exponent into another, which is the same. Thousands take a field long to show.
    if (!script || (place && !node.previousSibling) || place.length === 3) return place;
    const inner = place + (script === 'sup' ? '^' : '_');
    const before = this._signs[this._at - 1] ?? '';
    const line = this._signs.slice(this._at, this._at + 3).join('');
    const next = node.firstElementChild?.matches(FIELD) ? line.trimStart() : line;
    const after = this._signs.slice(this._at + 1, this._at + 4).join('');
    if (/^\d$/.test(node.textContent) && OWNER.test(after)) return inner;
    // Word processors make several pieces of one exponent, even of "-x".
    const isBehindValue = this._place === inner || VALUE.test(before);
    return isBehindValue && SCRIPT.test(next) ? inner : place;
  }

  /** Closes and opens brackets. */
  private _goTo(place: string): void {
    let same = 0;
    while (same < place.length && place[same] === this._place[same]) same++;
    this._text += ')'.repeat(this._place.length - same) + place.slice(same).replace(/./g, '$&(');
    this._place = place;
  }
}

/**
 * The blanks beside a formula. Browsers break the line before it and behind each of its layers, so within a
 * paragraph or cell the HTML decides.
 */
function fitBlanks(blanks: string, gap: string): string {
  if (gap === '') return '';
  if (gap.includes('\n')) return blanks;
  if (gap.includes('\t') && !blanks.includes('\t')) return '\t';
  return blanks.replace(/^\t?\n +/, ' ').replace(/(?<=[ \t])\n$/, '');
}

/** What goes on from typed text to typeset, here "□": "y = □", "3□" and "□ + 1". */
const JOINED = /[=<>≤≥+−*·/] ?□|\d□|□ ?[=<>≤≥+−*·/]/;
/** "y = 2 □", "3 - □", "□ - 3" and "(□, □)", unless there are words, where these are dashes and remarks. */
const JOINED_WITHOUT_WORDS = /[=<>≤≥]|[\w)] ?- ?□|□ ?- ?[\w(]|\(□,/;

/** Text around typeset formulas is dropped as prose, but not where a line is one formula, or a row of values. */
function joinFormula(line: string): string {
  const typed = line.replace(/\\\(.*?([=+−]?)\\\)/g, '□$1');
  const isRow = line.includes('\t') && !/[=<>≤≥]/.test(line);
  const isFormula =
    JOINED.test(typed) || (!/\p{L}{2}/u.test(typed) && (isRow || JOINED_WITHOUT_WORDS.test(typed)));
  return isFormula ? line.replace(/\\[()]/g, ' ') : line;
}
