/** The error icon, whose explanation can be pinned by a tap. */
import './tooltipped-error.css';
import { Tooltip } from '#lib/tooltip';
import type { Gravity } from '#lib/tooltip-view';
import { Class } from '#lmrview';

interface TooltippedErrorProps {
  error: () => string;
  gravity?: () => Gravity;
  isWhite?: () => boolean;
  size?: () => 'small' | undefined;
}

export class TooltippedError extends Class<TooltippedErrorProps> {
  template() {
    const { error, gravity, isWhite, size } = this.props;
    return (
      <Tooltip
        tooltip={error}
        targetClickBehavior="stick"
        gravity={gravity}
        offset={() => this._getOffset()}
      >
        <div
          class={() => ({
            'lmr-tooltipped-error': true,
            'lmr-white': isWhite?.(),
            'lmr-small': size?.() === 'small',
          })}
        >
          <i class="lmr-icon-error" />
        </div>
      </Tooltip>
    );
  }

  /** Where the next row has its own sign, the message begins beside it. */
  private _getOffset() {
    const width = this.props.size?.() === 'small' ? 18 : 24;
    const direction = this.props.gravity?.()[1];
    if (!direction) return {};
    return { left: direction === 'e' ? width : -width };
  }
}
