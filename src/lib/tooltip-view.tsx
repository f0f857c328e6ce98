/** The bubble of a tooltip. */
import './tooltip.css';
import { getShiftIntoRoom, placeBeside, pointArrow, type Side } from '#lib/place-beside';
import { Class, IfElse } from '#lmrview';
import StaticMathView from '#lmrview-helpers/static-math-view';

/** Where the bubble lies: "s" below, "ne" above and reaching to the right, … */
export type Gravity = 'n' | 's' | 'e' | 'w' | 'ne' | 'nw' | 'se' | 'sw';

/**
 * The props are functions, so an update of the view reads the owner's current text, class and
 * pinned state without a new mount.
 */
interface TooltipViewProps {
  tooltip: () => string;
  class: () => string;
  /** A tap would pin the bubble. */
  isStickyNotStuck: () => boolean;
  offset: () => { top?: number; left?: number };
  gravity: () => Gravity;
  renderAsLatex: () => boolean;
  /**
   * Tooltip measures this once when it shows the bubble and passes a constant; an update therefore
   * changes the content but not the target's box.
   */
  hitArea: () => HitArea;
}

/** The box that the bubble points at, measured from the place where the bubble is mounted. */
interface HitArea {
  left: number;
  top: number;
  width: number;
  height: number;
  /** That place, from the left edge of the window. */
  originX: number;
}

/** The distance from the edges of the window, and from the hit area. */
const margin = 5;

/**
 * The outer element copies the box of the hit area, and the message container is placed relative
 * to it. Its size is known only once it is in the page, so _place runs after mounting and again
 * after each update, when the text may have changed.
 */
export class TooltipView extends Class<TooltipViewProps> {
  template() {
    const { renderAsLatex } = this.props;
    return (
      <div
        class={() => this._positioningClasses()}
        style={() => {
          const { width, height } = this.props.hitArea();
          const { left, top } = this._anchor();
          return { top: `${top}px`, left: `${left}px`, width: `${width}px`, height: `${height}px` };
        }}
      >
        <div
          class="lmr-tooltip-message-container"
          mouseonly="true"
          didMount={(element) => this._place(element)}
          didUpdate={(element) => this._place(element)}
        >
          {IfElse(renderAsLatex, {
            true: () => this._latexMessage(),
            false: () => this._textMessage(),
          })}
          <div
            class="lmr-tooltip-arrow"
            style={() => ({
              'background-color': this._background(),
              opacity: this.props.renderAsLatex() && this.props.isStickyNotStuck() ? '.95' : '1',
            })}
          />
        </div>
      </div>
    );
  }

  private _latexMessage() {
    const { tooltip, isStickyNotStuck } = this.props;
    // Set when the element mounts; onReflow reads it, so it must not run before that.
    let message: HTMLElement;
    return (
      <div
        class={() => ({
          'lmr-tooltip-message': true,
          'lmr-latex': true,
          'lmr-sticky-not-stuck': isStickyNotStuck(),
        })}
        style={() => ({ 'max-width': `${this._maxWidth()}px` })}
        onMount={(node) => {
          message = node;
        }}
      >
        <StaticMathView
          config={{}}
          latex={tooltip}
          onReflow={() => {
            // The max-width caps the element, so math that needs more room ends at the limit
            // itself; hence >= and not >.
            const overflows = message.getBoundingClientRect().width >= this._maxWidth();
            message.classList.toggle('lmr-tooltip-overflow', overflows);
          }}
        />
      </div>
    );
  }

  private _textMessage() {
    return (
      <div
        class="lmr-tooltip-message"
        style={() => ({
          'background-color': this._background(),
          cursor: this.props.isStickyNotStuck() ? 'pointer' : 'default',
        })}
      >
        {this.props.tooltip}
      </div>
    );
  }

  private _positioningClasses(): Record<string, boolean> {
    const gravity = this.props.gravity();
    const isOneOf = (...gravities: Gravity[]) => gravities.includes(gravity);
    // An empty class from the owner yields the key '' with the value false, so it adds no class.
    return {
      [this.props.class()]: this.props.class() !== '',
      'lmr-tooltip-positioning-container': true,
      'lmr-latex-tooltip-positioning-container': this.props.renderAsLatex(),
      'lmr-tooltip-gravity-ne-se': isOneOf('ne', 'se'),
      'lmr-tooltip-gravity-nw-sw': isOneOf('nw', 'sw'),
      'lmr-tooltip-gravity-n-s': isOneOf('n', 's'),
      'lmr-tooltip-gravity-e-w': isOneOf('e', 'w'),
    };
  }

  /**
   * The element's style, _place and _maxWidth all start from this point, so an offset by the owner
   * shifts the bubble and its window limits alike.
   */
  private _anchor(): { left: number; top: number } {
    const { left = 0, top = 0 } = this.props.offset();
    const hitArea = this.props.hitArea();
    return { left: hitArea.left + left, top: hitArea.top + top };
  }

  /** Where the window moves the message, the arrow stays with the hit area. */
  private _place(box: HTMLElement) {
    const { width, height, originX } = this.props.hitArea();
    // Takes the string apart by letters: "ne" gives side n and direction e, while "s" gives side s
    // and no direction.
    const [side, direction] = this.props.gravity() as unknown as [Side, Side | undefined];
    const size = box.getBoundingClientRect();
    const target = new DOMRect(0, 0, width, height);
    const { left, top } = placeBeside(size, target, this.props.gravity(), margin, width / 2);
    // From here on in window coordinates, since the room is that of the window; left alone counts
    // from the outer element.
    const start = originX + this._anchor().left + left;
    // In a window 1000 wide the room runs from 5 to 995. A box 200 wide that starts at 850 may
    // start at 795 at most, so the shift is -55.
    const shift = getShiftIntoRoom(start, size.width, margin, window.innerWidth - 2 * margin);
    const along = { n: '50%', s: '50%', e: '15px', w: '100% - 15px' }[direction ?? 'n'];
    // The shift is horizontal. Beside the target the arrow's position runs vertically, so it must
    // not be applied there.
    const arrowShift = side === 'n' || side === 's' ? shift : 0;
    // The arrow has to remain the last child of the container. Subtracting the shift cancels the
    // box's own move, which keeps the arrow on the target.
    pointArrow(box.lastElementChild as HTMLElement, side, `calc(${along} - ${arrowShift}px)`);
    const align = { n: 'center', s: 'center', e: 'left', w: 'right' }[direction ?? side];
    box.style.cssText = `left: ${left + shift}px; top: ${top}px; text-align: ${align}`;
  }

  /** What the window leaves for math, which does not wrap. */
  private _maxWidth(): number {
    const { width, originX } = this.props.hitArea();
    const left = originX + this._anchor().left;
    const right = window.innerWidth - margin;
    const gravity = this.props.gravity();
    // With a window 1000 wide and a target 40 wide at 700, this leaves 995 - 700 = 295.
    if (gravity.endsWith('e')) return right - left;
    // The bubble ends at the target's right edge: for the same target, 740 - 5 = 735.
    if (gravity.endsWith('w')) return left + width - margin;
    const middle = left + width / 2;
    // A centred bubble grows equally both ways, so the nearer window edge limits both halves: the
    // middle 720 gives 2 * 275 = 550.
    return 2 * Math.min(right - middle, middle - margin);
  }

  /**
   * Text bubbles are grey while a tap would pin them and black otherwise. The arrow takes its
   * colour from here too, so it matches the message.
   */
  private _background(): string {
    if (this.props.renderAsLatex()) return '#fff';
    return this.props.isStickyNotStuck() ? '#666' : '#000';
  }
}
