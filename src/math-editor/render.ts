/**
 * Rows to HTML text. Nothing is measured in the page: every part knows how far it reaches above and
 * below the baseline, and so fractions, scripts, brackets and roots find their places by computing.
 *
 * All lengths are in em of the text around. A part set in smaller type gives its own reach in em of
 * its own size; whoever places it multiplies by the scale.
 */
import { escapeHtml } from '#core/lib/escape-html';
import { awaitsOperand, isDigit, isMoreOfName, isSymbol } from './rows';
import { bracketShape, em, rootShape, tickHeight } from './shapes';
import { plainText, symbolOf } from './symbols';
import type { BigOperator, FenceNode, MathNode, Row, SymbolNode } from './tree';

export interface Rendered {
  html: string;
  height: number;
  depth: number;
}

interface Extent {
  height: number;
  depth: number;
  lean?: number;
}

/** How a row is set. */
interface Setting {
  /** The size of its type, in that of the whole formula. */
  size: number;
  /** Scripts and limits have no room around their operators. */
  tight: boolean;
}

const TEXT: Extent = { height: 0.772, depth: 0.228 };
/** Letters that lean over their index, which moves below them. */
const LEANING = new Map(
  [...'fFTVWY'].map((letter) => [letter, { ...TEXT, lean: 'FT'.includes(letter) ? 0.05 : 0.1 }]),
);
/** Where fraction bars, minus signs and the middles of brackets lie. */
const AXIS = 0.258;
const LINE = 0.055;

const FRACTION_SCALE = 0.9;
const FRACTION_GAP = 0.04;
const SCRIPT_SCALE = 0.7;
const LIMIT_SCALE = 0.65;
const INDEX_SCALE = 0.6;
/** Scripts within scripts grow no smaller than this part of the formula's size. */
const SMALLEST = 0.5;
/** How far large operators reach. */
const BIG: Extent = { height: 0.94, depth: 0.46 };
const INTEGRAL: Extent = { height: 1.18, depth: 0.66 };
const ROOT_GAP = 0.06;

/** Brackets up to this reach from the axis are characters of the font. */
const ONE_LINE = 0.68;

const THIN = '\u2006';
const MEDIUM = '\u205f';
const THICK = '\u2005';
const EMPTY = THICK + THICK;

/** What stands before a node: nothing that it could join, a value, or a function's name. */
type Before = 'nothing' | 'value' | 'name';

/** Longer rows are joined where nobody edits them: thousands of elements take long to lay out. */
const LONG_ROW = 100;

/**
 * Typesets a formula. In editable fields every node has one element of its own, every block is a
 * `lmr-mf-row`, and empty blocks show a box; static math joins neighbouring characters. So does an editable
 * field at rest in its long rows, which looks the same.
 */
export function render(row: Row, editable: boolean, isAtRest = false): Rendered & Joined {
  const renderer = new Renderer(editable, isAtRest);
  const rendered = renderer.row(row, { size: 1, tight: false });
  return { ...rendered, isJoined: renderer.isJoined };
}

interface Joined {
  /** Some nodes of an editable field have no element of their own. */
  isJoined: boolean;
}

class Renderer implements Joined {
  isJoined = false;

  constructor(
    private readonly _editable: boolean,
    private readonly _isAtRest: boolean,
  ) {}

  /** `grouping` allows gaps between the thousands of long numbers. */
  row(row: Row, setting: Setting, grouping = true): Rendered {
    let html = '';
    let { height, depth } = TEXT;
    let before: Before = 'nothing';
    let last = TEXT;
    let italic = false;
    let groupedTo = 0;
    const isJoined = this._editable && this._isAtRest && row.length > LONG_ROW;
    this.isJoined ||= isJoined;
    for (let at = 0; at < row.length; at++) {
      const node = row[at];
      if (node.k !== 'sym') {
        if (italic) html += '</span>';
        italic = false;
        const part = this._node(node, setting, last);
        html += part.html;
        height = Math.max(height, part.height);
        depth = Math.max(depth, part.depth);
        if (node.k !== 'scripts') before = contextAfter(node);
        // A function's argument without brackets keeps a little distance.
        if (before === 'name' && startsArgument(row[at + 1])) html += THIN;
        last = part;
        continue;
      }
      const symbol = symbolOf(node.c);
      const slanted = symbol.italic && !node.name;
      const text = spaced(row, at, before, setting.tight);
      const isFirstDigit = symbol.kind === 'digit' && !isDigit(row[at - 1]);
      if (isFirstDigit && grouping) groupedTo = endOfLongNumber(row, at);
      const gap = at < groupedTo && !isFirstDigit && (groupedTo - at) % 3 === 0;
      if (this._editable && !isJoined) {
        const name = slanted ? 'lmr-mf-i' : gap ? 'lmr-mf-gap' : '';
        html += name ? `<span class="${name}">${text}</span>` : `<span>${text}</span>`;
      } else if (gap) {
        html += `<span class="lmr-mf-gap">${text}${digitAt(row, ++at)}${digitAt(row, ++at)}</span>`;
      } else {
        if (slanted !== italic) html += slanted ? '<span class="lmr-mf-i">' : '</span>';
        italic = slanted;
        html += text;
      }
      if (symbol.kind !== 'blank') before = contextAfter(node);
      last = (slanted && LEANING.get(node.c)) || TEXT;
    }
    if (italic) html += '</span>';
    return { html, height, depth };
  }

  private _node(node: Exclude<MathNode, SymbolNode>, setting: Setting, base: Extent): Rendered {
    switch (node.k) {
      case 'word':
        return { html: this._word(node), ...TEXT };
      case 'raw':
        // Most are long lists.
        return {
          html: `<span>${escapeHtml(node.s.replace(/\\(left|right)\b/g, ''))}</span>`,
          ...TEXT,
        };
      case 'command':
        return { html: `<span>\\${node.s}</span>`, ...TEXT };
      case 'frac':
        return this._fraction(node.num, node.den, setting);
      case 'root':
        return this._root(node.index, node.arg, setting);
      case 'scripts':
        return this._scripts(node.sup, node.sub, base, setting);
      case 'fence':
        return this._fence(node, setting);
      case 'big':
        return node.op === '\\int'
          ? this._integral(node.lower, node.upper, setting)
          : this._sum(node.op, node.lower, node.upper, setting);
    }
  }

  /** The element of a block around its content. */
  private _block(name: string, content: Row, html: string, style = ''): string {
    const row = this._editable
      ? content.length === 0
        ? ' lmr-mf-row lmr-mf-empty'
        : ' lmr-mf-row'
      : '';
    const attribute = style && ` style="${style}"`;
    return `<span class="lmr-mf-${name}${row}"${attribute}>${html || EMPTY}</span>`;
  }

  private _word(node: MathNode & { k: 'word' }): string {
    if (node.s === 'ans' && node.cmd === 'operatorname')
      return '<span class="lmr-math-ans">ans</span>';
    const html = escapeHtml(plainText(node.s, node.cmd === 'text'));
    return this._editable ? `<span>${html}</span>` : html;
  }

  /** The baseline of the column is the numerator's. */
  private _fraction(top: Row, bottom: Row, setting: Setting): Rendered {
    const scale = FRACTION_SCALE;
    const inner = { ...setting, size: setting.size * scale };
    const num = this.row(top, inner);
    const den = this.row(bottom, inner);
    const raise = AXIS + LINE / 2 + (FRACTION_GAP + num.depth) * scale;
    const blocks = this._block('num', top, num.html) + this._block('den', bottom, den.html);
    return {
      html: `<span class="lmr-mf-frac" style="vertical-align:${em(raise / scale)}">${blocks}</span>`,
      height: raise + num.height * scale,
      depth: (FRACTION_GAP + den.height + den.depth) * scale + LINE / 2 - AXIS,
    };
  }

  private _scripts(sup: Row | undefined, sub: Row | undefined, base: Extent, setting: Setting) {
    const scale = scaleWithin(setting, SCRIPT_SCALE);
    const inner = { size: setting.size * scale, tight: true };
    const over = sup && this.row(sup, inner);
    const under = sub && this.row(sub, inner, false);
    const raise = over && Math.max(0.36, base.height - 0.42, over.depth * scale + 0.06);
    const drop = under && Math.max(0.2, base.depth - 0.05, under.height * scale - 0.36);
    const size = scale === SCRIPT_SCALE ? '' : `font-size:${em(scale)};`;
    const shift = (length: number) => `${size}vertical-align:${em(length / scale)}`;
    const tuck = base.lean ? `;margin-left:${em(-base.lean / scale)}` : '';
    if (!over || !under) {
      const { html, height, depth } = over ?? under!;
      const rise = raise ?? -drop!;
      return {
        html: over
          ? this._block('sup', sup!, html, shift(rise))
          : this._block('sub', sub!, html, shift(rise) + tuck),
        height: rise + height * scale,
        depth: depth * scale - rise,
      };
    }
    // The boxes of plain text may overlap a little: digits leave room below, small letters above.
    const isPlain = over.depth === TEXT.depth && under.height === TEXT.height;
    const overlap = over.depth * scale - raise! + under.height * scale - drop!;
    const lowered = Math.max(0.25, drop! + Math.max(0, overlap - (isPlain ? 0.1 : 0)));
    return this._pair('scripts', [sup!, over, raise!], [sub, under, lowered], scale, size, tuck);
  }

  /** Two rows at the right of a sign; the baseline of the column is the upper row's. */
  private _pair(
    name: 'scripts' | 'limits',
    [sup, over, raise]: [Row, Rendered, number],
    [sub, under, drop]: [Row, Rendered, number],
    scale: number,
    size: string,
    tuck = '',
  ): Rendered {
    const margin = (raise + drop) / scale - over.depth - under.height;
    const rows =
      this._block('over', sup, over.html) +
      this._block('under', sub, under.html, `margin-top:${em(margin)}${tuck}`);
    return {
      html: `<span class="lmr-mf-${name}" style="${size}vertical-align:${em(raise / scale)}">${rows}</span>`,
      height: raise + over.height * scale,
      depth: drop + under.depth * scale,
    };
  }

  private _fence(node: FenceNode, setting: Setting): Rendered {
    const body = this.row(node.body, setting);
    const reach = Math.max(body.height - AXIS, body.depth + AXIS);
    // Tall brackets cover nearly all of their content, in steps so that few shapes serve.
    const half = reach <= ONE_LINE ? 0 : Math.ceil((reach * 0.95 + 0.02) * 50) / 50;
    const side = (bracket: string, pale: boolean) => {
      if (bracket === '.') return '';
      const html = half ? bracketShape(bracket, half, AXIS) : symbolOf(bracket).html;
      return pale ? `<span class="lmr-mf-pale">${html}</span>` : html;
    };
    const open = side(node.open, node.pale === 'open');
    const close = side(node.close, node.pale === 'close');
    return {
      html: this._editable
        ? `<span>${open}${this._block('body', node.body, body.html)}${close}</span>`
        : open + (body.html || EMPTY) + close,
      height: Math.max(body.height, half + AXIS),
      depth: Math.max(body.depth, half - AXIS),
    };
  }

  private _root(index: Row | undefined, arg: Row, setting: Setting): Rendered {
    const content = this.row(arg, setting);
    const top = content.height + ROOT_GAP + LINE;
    const bottom = 0.03 - content.depth;
    const hook = rootShape(top, bottom);
    let html = hook + this._block('arg', arg, content.html);
    let height = top;
    if (index) {
      const scale = scaleWithin(setting, INDEX_SCALE);
      const degree = this.row(index, { size: setting.size * scale, tight: true });
      // It stands on the tick of the hook.
      const raise =
        bottom + tickHeight(top - bottom) + 0.06 + Math.max(0, degree.depth - TEXT.depth) * scale;
      const style = `font-size:${em(scale)};vertical-align:${em(raise / scale)}`;
      html = this._block('index', index, degree.html, style) + html;
      height = Math.max(height, raise + degree.height * scale);
    }
    return { html: `<span class="lmr-mf-root">${html}</span>`, height, depth: content.depth };
  }

  /** Limits above and below; the baseline of the column is that of its first row. */
  private _sum(op: BigOperator, lower: Row, upper: Row, setting: Setting): Rendered {
    const sign = `<span class="lmr-mf-big">${op === '\\sum' ? '∑' : '∏'}</span>`;
    const scale = scaleWithin(setting, LIMIT_SCALE);
    const inner = { size: setting.size * scale, tight: true };
    const extent = { height: BIG.height, depth: BIG.depth };
    let html = sign;
    let raise = 0;
    if (upper.length > 0 || this._editable) {
      const over = this.row(upper, inner);
      raise = BIG.height + over.depth * scale;
      extent.height = raise + over.height * scale;
      html = this._block('over', upper, over.html, `font-size:${em(scale)}`) + html;
    }
    if (lower.length > 0 || this._editable) {
      const under = this.row(lower, inner);
      extent.depth = BIG.depth + (under.height + under.depth) * scale;
      html += this._block('under', lower, under.html, `font-size:${em(scale)}`);
    }
    if (html !== sign || this._editable) {
      html = `<span class="lmr-mf-sum" style="vertical-align:${em(raise)}">${html}</span>`;
    }
    return { html, ...extent };
  }

  private _integral(lower: Row, upper: Row, setting: Setting): Rendered {
    const sign = '<span class="lmr-mf-big">∫</span>';
    if (lower.length + upper.length === 0 && !this._editable) return { html: sign, ...INTEGRAL };
    const scale = scaleWithin(setting, LIMIT_SCALE);
    const inner = { size: setting.size * scale, tight: true };
    const over = this.row(upper, inner);
    const under = this.row(lower, inner);
    const limits = this._pair(
      'limits',
      [upper, over, 0.78 + Math.max(0, over.depth - TEXT.depth) * scale],
      [lower, under, 0.55 + Math.max(0, under.height - TEXT.height) * scale],
      scale,
      `font-size:${em(scale)};`,
    );
    return {
      html: `<span class="lmr-mf-int">${sign}${limits.html}</span>`,
      height: Math.max(INTEGRAL.height, limits.height),
      depth: Math.max(INTEGRAL.depth, limits.depth),
    };
  }
}

function scaleWithin(setting: Setting, scale: number): number {
  return Math.max(scale, SMALLEST / setting.size);
}

/** A symbol's character with the room that it takes among its neighbours. */
function spaced(row: Row, at: number, before: Before, tight: boolean): string {
  const node = row[at] as SymbolNode;
  const { html, kind } = symbolOf(node.c);
  if (node.name) {
    const lead = node.name === 'first' && before === 'value' ? THIN : '';
    const next = row[at + 1];
    return lead + html + (!isMoreOfName(next) && startsArgument(next) ? THIN : '');
  }
  if (kind === 'percent') return `%${THIN}of${MEDIUM}`;
  if (tight) return html;
  switch (kind) {
    case 'operator':
      return before === 'value' ? MEDIUM + html + MEDIUM : html;
    case 'relation':
      return (at === 0 ? '' : THICK) + html + THICK;
    case 'comma':
    case 'colon':
      return html + THIN;
    default:
      return html;
  }
}

function contextAfter(node: MathNode): Before {
  if (node.k === 'big') return 'nothing';
  if (node.k === 'word') return node.cmd === 'operatorname' && node.s !== 'ans' ? 'name' : 'value';
  if (node.k !== 'sym') return 'value';
  if (node.name) return 'name';
  return awaitsOperand(symbolOf(node.c).kind) ? 'nothing' : 'value';
}

/** Whether a function's argument starts here without a bracket. */
function startsArgument(node: MathNode | undefined): boolean {
  if (node === undefined || node.k === 'fence' || node.k === 'scripts') return false;
  return node.k !== 'sym' || /variable|constant|digit/.test(symbolOf(node.c).kind);
}

/** The end of a whole number of five or more digits, whose groups of three stand apart; else 0. */
function endOfLongNumber(row: Row, start: number): number {
  let end = start;
  while (isDigit(row[end])) end++;
  return end - start >= 5 && !isSymbol(row[start - 1], '.') ? end : 0;
}

function digitAt(row: Row, at: number): string {
  return (row[at] as SymbolNode).c;
}
