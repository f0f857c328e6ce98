/**
 * Hover tips for plain elements: `$(elements).hoverTips()` shows the text of their attribute
 * `tooltip` in a small box beside them once the pointer has rested there.
 *
 * Every element has one `HoverTip`, made at its first event. Whether the box shows follows from
 * what the pointer does; `renderVisible` compares that with what is on the page.
 */
import './hover-tips.css';
import $ from 'jquery';
import { ESCAPE, lookup } from '#keys';
import { getShiftIntoRoom, type Place, placeBeside, type Side } from '#lib/place-beside';
import type { TapEvent } from '#touchtracking';

/** Where the arrow points: "n" lies below the element, "nw" below with the arrow at its left. */
export type TipGravity = 'n' | 's' | 'e' | 'w' | 'nw' | 'ne' | 'sw' | 'se';
type GravityFunction = (element: HTMLElement) => TipGravity;

export interface HoverTipOptions {
  fade: boolean;
  gravity: TipGravity | GravityFunction;
  /** The text is markup, which must never come from users. */
  html: boolean;
  /** Pixels between element and box. */
  offset: number;
  /** The attribute that holds the text, or a function that gives it. */
  title: string | ((element: HTMLElement) => unknown);
  /** Acts for the descendants that match, also for those that come later. */
  delegate?: string;
  /** Pressing the element does not hide the box. */
  sticky: boolean;
}

/** In milliseconds. */
const showDelay = 500;
const hideDelay = 100;
const checkInterval = 100;
const fadeTime = 200;
/** How far from the end of the box the arrow of a two-letter gravity stands, in pixels. */
const arrowInset = 15;
const opposite = { n: 's', s: 'n', e: 'w', w: 'e' } as const;
const hideEvents = 'hoverhide lmr-tapstart lmr-tapend lmr-tapcancel';

const defaults: HoverTipOptions = {
  fade: true,
  gravity: 'n',
  html: false,
  offset: 0,
  title: 'tooltip',
  sticky: false,
};

let tipCount = 0;
let showingCount = 0;
let lockCount = 0;
const tips = new WeakMap<Element, HoverTip>();
const shownTips = new Set<HoverTip>();
let openStickyTip: HoverTip | undefined;
/** The tap that closed a sticky tip must not open it again. */
let swallowsStickyTap = false;

export function isDisabled(): boolean {
  return lockCount !== 0;
}

/** No tip shows while there is a lock. */
export function addDisableLock(): void {
  lockCount += 1;
}

export function removeDisableLock(): void {
  lockCount -= 1;
}

export class HoverTip {
  readonly id = tipCount++;
  buttonHoverTime: number | undefined;
  tooltipIsHovered = false;
  isOpenSticky = false;
  renderedVisible = false;
  /** What was tapped to open the tip. */
  opener: Element | undefined;
  uuid = 0;

  private _buttonTimeout: number | undefined;
  private _tooltipOutTimeout: number | undefined;
  private _validateTimeout: number | undefined;
  private _box: JQuery | undefined;

  constructor(
    readonly element: HTMLElement,
    readonly options: HoverTipOptions,
  ) {
    this.fixTitle();
  }

  pointerCame(): void {
    clearTimeout(this._buttonTimeout);
    this.buttonHoverTime = Date.now();
    this._buttonTimeout = window.setTimeout(() => this.renderVisible(), showDelay);
  }

  pointerLeft(): void {
    clearTimeout(this._buttonTimeout);
    this._buttonTimeout = window.setTimeout(() => {
      this.buttonHoverTime = undefined;
      this.renderVisible();
    }, hideDelay);
  }

  renderVisible(): void {
    const { buttonHoverTime } = this;
    // Timers may run a millisecond early by the wall clock.
    const hasRested =
      buttonHoverTime !== undefined &&
      (this.renderedVisible || Date.now() - buttonHoverTime >= showDelay - 1);
    const isVisible = this.tooltipIsHovered || this.isOpenSticky || hasRested;
    if (isVisible === this.renderedVisible) return;
    this.renderedVisible = isVisible;
    if (isVisible) {
      shownTips.add(this);
      this._show();
    } else {
      shownTips.delete(this);
      this._hide();
    }
  }

  clearTooltip(): void {
    this.buttonHoverTime = undefined;
    this.tooltipIsHovered = false;
    this.isOpenSticky = false;
    this.renderVisible();
  }

  /** Keeps the browser from showing a tip of its own. */
  fixTitle(): void {
    const { element } = this;
    if (!element.hasAttribute('title') && element.hasAttribute('original-title')) return;
    element.setAttribute('original-title', element.getAttribute('title') ?? '');
    element.removeAttribute('title');
  }

  getTitle(): string {
    this.fixTitle();
    const { title } = this.options;
    const text =
      typeof title === 'function'
        ? title(this.element)
        : this.element.getAttribute(title === 'title' ? 'original-title' : title);
    return String(text ?? '').trim();
  }

  tip(): JQuery {
    this._box ??= $('<div class="hovertip">')
      .append('<div class="hovertip-arrow">', '<div class="hovertip-inner">')
      .on('hovershow', () => {
        clearTimeout(this._tooltipOutTimeout);
        this.tooltipIsHovered = true;
        this.renderVisible();
      })
      .on('hoverhide', () => {
        clearTimeout(this._tooltipOutTimeout);
        this._tooltipOutTimeout = window.setTimeout(() => {
          this.tooltipIsHovered = false;
          this.renderVisible();
        }, hideDelay);
      });
    return this._box;
  }

  _show(): void {
    const text = this.getTitle();
    if (text === '' || isDisabled()) return;
    const { fade, html, sticky } = this.options;
    const box = this.tip();
    this._stopWatching();
    showingCount += 1;
    this.uuid = showingCount;
    // Panels scroll as well as the page, and their events do not bubble.
    document.addEventListener('scroll', this._onScroll, true);
    const inner = box.children('.hovertip-inner');
    if (html) inner.html(text);
    else inner.text(text);
    box.stop(true).attr('class', 'hovertip').css({ top: 0, left: 0, opacity: '' });
    box.css({ visibility: 'hidden', display: 'block' }).prependTo(document.body);
    this._place(box);
    box.css({ visibility: 'visible' }).toggleClass('hovertip-temporary-sticky', sticky);
    if (fade) box.css({ opacity: 0 }).animate({ opacity: 1 }, fadeTime);
    this._validateTimeout = window.setInterval(() => this.validate(), checkInterval);
  }

  _hide(): void {
    this._stopWatching();
    const box = this._box;
    if (!box) return;
    const remove = () => void box.detach();
    if (this.options.fade) box.stop(true).fadeOut(fadeTime, remove);
    else remove();
  }

  /** The element may go, or lose its text, under the box. */
  validate(): void {
    if (this.getTitle() === '' || !this.element.isConnected) this.clearTooltip();
  }

  private _onScroll = (): void => this.clearTooltip();

  private _stopWatching(): void {
    clearInterval(this._validateTimeout);
    document.removeEventListener('scroll', this._onScroll, true);
  }

  private _place(box: JQuery): void {
    const { element } = this;
    const { gravity: given, offset } = this.options;
    const gravity = typeof given === 'function' ? given(element) : given;
    const rect = element.getBoundingClientRect();
    const width = box.outerWidth() ?? 0;
    const height = box.outerHeight() ?? 0;
    const direction = gravity[0] as Side;
    const place = [...gravity].map((letter) => opposite[letter as Side]).join('') as Place;
    const { left, top } = placeBeside({ width, height }, rect, place, offset, arrowInset);

    // Where the window moves the box, the arrow stays with the element.
    const shift = getShiftIntoRoom(left, width, 0, window.innerWidth);
    const arrowShift = gravity === 'n' || gravity === 's' ? -shift - 5 : -shift;
    const scaleX = rect.width / element.offsetWidth || 1;
    const scaleY = rect.height / element.offsetHeight || 1;
    box.children('.hovertip-arrow').attr('class', `hovertip-arrow hovertip-arrow-${direction}`);
    box.children('.hovertip-arrow').css('margin-left', arrowShift / scaleX);
    box.css({ top: top / scaleY, left: (left + shift) / scaleX }).addClass(`hovertip-${gravity}`);
  }
}

/** The options, with what the element's own attributes say. */
function elementOptions(element: HTMLElement, options: HoverTipOptions): HoverTipOptions {
  const gravity = element.getAttribute('hovertip-gravity') as TipGravity | null;
  const offset = Number.parseInt(element.getAttribute('hovertip-offset') ?? '', 10);
  return {
    ...options,
    ...(gravity && { gravity }),
    ...(!Number.isNaN(offset) && { offset }),
  };
}

/** Keeps the box on the page for elements closer to its edges than the margin. */
function autoBounds(margin: number, preferred: TipGravity): GravityFunction {
  return (element) => {
    const { top, left, right, bottom } = element.getBoundingClientRect();
    let [vertical, horizontal] = [preferred[0], preferred[1] ?? ''];
    if (top < margin) vertical = 'n';
    if (left < margin) horizontal = 'w';
    if (window.innerWidth - right < margin) horizontal = 'e';
    if (window.innerHeight - bottom < margin) vertical = 's';
    return (vertical + horizontal) as TipGravity;
  };
}

function hoverTips(this: JQuery, argument: true): HoverTip | undefined;
function hoverTips(this: JQuery, argument?: string | Partial<HoverTipOptions>): JQuery;
function hoverTips(
  this: JQuery,
  argument: true | string | Partial<HoverTipOptions> = {},
): JQuery | HoverTip | undefined {
  const first = this[0] && tips.get(this[0]);
  if (argument === true) return first;
  if (typeof argument === 'string') {
    (first as unknown as Record<string, () => void>)?.[argument]();
    return this;
  }
  const options = { ...defaults, ...argument };
  const getTip = (element: HTMLElement) => {
    const tip = tips.get(element) ?? new HoverTip(element, elementOptions(element, options));
    tips.set(element, tip);
    return tip;
  };
  const isOwn = (event: JQuery.TriggeredEvent) => event.target === event.currentTarget;
  const show = (event: JQuery.TriggeredEvent) => {
    if (isOwn(event)) getTip(event.currentTarget).pointerCame();
  };
  const hide = (event: JQuery.TriggeredEvent) => {
    const isIgnored =
      event.type === 'hoverhide' ? !isOwn(event) : event.type === 'lmr-tapstart' && options.sticky;
    if (!isIgnored) getTip(event.currentTarget).pointerLeft();
  };
  if (options.delegate) {
    return this.on('hovershow', options.delegate, show).on(hideEvents, options.delegate, hide);
  }
  return this.on('hovershow', show).on(hideEvents, hide);
}

const members = {
  defaults,
  elementOptions,
  autoNS: ((element) =>
    element.getBoundingClientRect().top < window.innerHeight / 2 ? 'n' : 's') as GravityFunction,
  autoWE: ((element) =>
    element.getBoundingClientRect().left > window.innerWidth / 2 ? 'e' : 'w') as GravityFunction,
  autoBounds,
};

declare global {
  interface JQuery {
    hoverTips: typeof hoverTips & typeof members;
  }
}
$.fn.hoverTips = Object.assign(hoverTips, members);

// Elements that also show their tip on a tap, which keeps it open.

const stickySelector = '.hovertip-sticky';

$(document.documentElement).hoverTips({
  delegate: stickySelector,
  gravity: 'nw',
  fade: false,
  sticky: true,
});

$(document)
  .on('lmr-tap', stickySelector, (event) => {
    if (swallowsStickyTap) swallowsStickyTap = false;
    else openSticky(event.currentTarget);
  })
  .on('lmr-tapstart', (event) => closeSticky(event))
  .on('keydown', (event) => {
    if (lookup(event) !== ESCAPE) closeSticky();
    else for (const tip of [...shownTips]) tip.clearTooltip();
  });

function openSticky(tapped: HTMLElement): void {
  const hasText = (element: Element) => Boolean(element.getAttribute('tooltip'));
  const carriers = hasText(tapped)
    ? [tapped]
    : [...tapped.querySelectorAll<HTMLElement>('[tooltip]')].filter(hasText);
  const [carrier] = carriers;
  if (carriers.length !== 1 || carrier.getClientRects().length === 0) return;
  const gravity = (carrier.getAttribute('hovertip-dir') as TipGravity | null) ?? 'nw';
  const tip = new HoverTip(carrier, { ...defaults, gravity, fade: false });
  tip.isOpenSticky = true;
  tip.renderVisible();
  tip.opener = tapped;
  openStickyTip = tip;
}

function closeSticky(press?: TapEvent): void {
  const tip = openStickyTip;
  if (!tip) return;
  openStickyTip = undefined;
  tip.clearTooltip();
  if (!press || !tip.opener?.contains(press.target)) return;
  $(document).one('lmr-tapend', (event) => {
    if (tip.opener?.contains(event.target)) swallowsStickyTap = true;
  });
}
