/** The error icon, whose explanation can be pinned by a tap. */
import './tooltipped-error.css';
import { Tooltip } from '#lib/tooltip';
import type { Gravity } from '#lib/tooltip-view';
import { Class } from '#lmrview';

interface TooltippedErrorProps {
  error: () => string;
  gravity?: () => Gravity;
  offset?: () => { left: number };
  isWhite?: () => boolean;
  size?: () => 'small' | undefined;
}

export class TooltippedError extends Class<TooltippedErrorProps> {
  template() {
    const { error, gravity, offset, isWhite, size } = this.props;
    return (
      <Tooltip tooltip={error} targetClickBehavior="stick" gravity={gravity} offset={offset}>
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
}
