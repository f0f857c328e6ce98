/** Buttons, tabs and notices of the account dialogs. */
import './shared-account-modal.css';
import '#styles/spinner.css';
import { Class, If } from '#lmrview';
import type { TapEvent } from '#touchtracking';

interface ButtonProps {
  text: () => string;
  color: () => 'blue' | 'red' | 'gray-outline';
  /** An unavailable button is dim, takes no pointer input and is skipped by Tab. */
  isAvailable?: () => boolean;
  /** Without it the button submits its form. */
  onTap?: (event: TapEvent) => void;
  icon?: () => string;
  class?: () => string;
  focusOnMount?: () => boolean;
}

export class ActionButton extends Class<ButtonProps> {
  template() {
    const { text, icon, onTap, focusOnMount } = this.props;
    const isOff = () => this.props.isAvailable?.() === false;
    const attributes = {
      class: () => ({
        [`lmr-shared-btn-${this.props.color()}`]: true,
        [this.props.class?.() ?? '']: this.props.class !== undefined,
        'lmr-disabled': isOff(),
      }),
      tabindex: () => (isOff() ? '-1' : '0'),
      'aria-disabled': () => (isOff() ? 'true' : undefined),
      didMount: (node: HTMLElement) => {
        // A form that was refused brings its button back: the focus went with it.
        const isBack = !onTap && !isOff() && document.activeElement === document.body;
        if (isBack || focusOnMount?.()) node.focus();
      },
    };
    const content = [icon ? <i class={icon} aria-hidden="true" /> : '', <span>{text}</span>];
    if (!onTap) {
      return (
        <button type="submit" {...attributes}>
          {content}
        </button>
      );
    }
    return (
      <div role="button" {...attributes} onTap={(event) => isOff() || onTap(event)}>
        {content}
      </div>
    );
  }
}

interface LinkProps {
  text: () => string;
  onTap: (event: TapEvent) => void;
  class?: () => string;
}

/** A link that leads to something on this page. */
export class ActionLink extends Class<LinkProps> {
  template() {
    const { text, onTap } = this.props;
    return (
      <a class={this.props.class ?? 'lmr-shared-blue-link'} role="link" tabindex="0" onTap={onTap}>
        {text}
      </a>
    );
  }
}

interface TabsProps {
  /** Two titles for each tab. */
  titles: () => readonly { wide: string; narrow: string }[];
  selected: () => number;
  onSelect: (index: number) => void;
  focusOnMount?: () => boolean;
}

/** The widest window, in pixels, that gets the short titles. */
const narrowWidth = 660;
/** In milliseconds. */
const measureInterval = 200;

export class TabList extends Class<TabsProps> {
  private _width!: number;
  private _timer: number | undefined;

  override init() {
    this._width = window.innerWidth;
  }

  template() {
    const { titles, selected, onSelect, focusOnMount } = this.props;
    return (
      <div class="lmr-shared-tabs" role="tablist">
        {titles().map((_, index) => (
          <div
            class={() => ({ 'lmr-shared-tab': true, 'lmr-selected': selected() === index })}
            role="tab"
            tabindex="0"
            aria-selected={() => selected() === index}
            onTap={() => onSelect(index)}
            didMount={(node) => {
              if (selected() === index && focusOnMount?.()) node.focus();
            }}
          >
            {() => titles()[index][this._width > narrowWidth ? 'wide' : 'narrow']}
          </div>
        ))}
      </div>
    );
  }

  override didMount() {
    window.addEventListener('resize', this._measureSoon);
  }

  override willUnmount() {
    window.removeEventListener('resize', this._measureSoon);
    clearTimeout(this._timer);
  }

  private _measureSoon = () => {
    this._timer ??= window.setTimeout(() => {
      this._timer = undefined;
      this._width = window.innerWidth;
      this.update();
    }, measureInterval);
  };
}

/** Says aloud that something was done. */
export class DoneNotice extends Class<{ text: () => string; details?: () => string }> {
  template() {
    const { text, details } = this.props;
    return (
      <div class="lmr-shared-done-notice" aria-live="assertive" aria-atomic="true">
        <div>
          <i class="lmr-shared-icon-check lmr-icon-check" aria-hidden="true" />
          <b>{text}</b>
        </div>
        <If predicate={() => details !== undefined}>{() => <p>{() => details?.()}</p>}</If>
      </div>
    );
  }
}

/** Shows in the place of a button while its request runs. */
export function progressIndicator() {
  return <div class="lmr-shared-progress-indicator lmr-shared-create-account-progress" />;
}
