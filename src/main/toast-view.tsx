/** A short notice at the top of the calculator. Its owner decides when it comes and goes. */
import './toast-view.css';
import type { MessageVars } from '#lib/fluent-bundle-sequence';
import { Class, If, IfDefined } from '#lmrview';

/**
 * What may change is given as functions that the templates call inside closures, so an update of
 * the mounted view shows the owner's present values.
 */
interface ToastProps {
  /** An empty text means that there is no notice. */
  message: () => string;
  /**
   * Asked only while there is a message; undefined leaves the link out. It brings its own address
   * and text, unlike "learn more", which has no address and only calls back.
   */
  link?: () => { url: string; text: string } | undefined;
  /**
   * Undo wins over the cross: if this and showClose are both true, only undo shows.
   */
  showUndo: () => boolean;
  showLearnMore: () => boolean;
  /** Without it, the cross shows whenever there is nothing to undo. */
  showClose?: () => boolean;
  /** Screen readers are not told. */
  noAria: () => boolean;
  /**
   * Read by ToastView alone, which sets it as an attribute; ToastContentView makes no use of it.
   */
  toastStyle?: () => 'error' | 'cover' | undefined;
  s: (key: string, vars?: MessageVars) => string;
  /**
   * The callbacks only report a tap. The notice stays until the owner makes message return an
   * empty text.
   */
  onUndo?: () => void;
  onLearnMore?: () => void;
  onClose?: () => void;
}

/**
 * The frame around the content. It hides by losing the class "lmr-visible", not by leaving the
 * page, so the content stays mounted between notices.
 */
export class ToastView extends Class<ToastProps> {
  template() {
    const { message, toastStyle } = this.props;
    return (
      <div
        class={() => ({ 'lmr-toast-view': true, 'lmr-visible': message() !== '' })}
        toast-style={() => toastStyle?.() || undefined}
      >
        <div class="lmr-toast-wrapper">
          <div class="lmr-toast-cover" />
          <ToastContentView {...this.props} />
        </div>
      </div>
    );
  }
}

/** It is on the page, unseen, before there is a notice: screen readers speak only what changes. */
export class ToastContentView extends Class<ToastProps> {
  /**
   * When one notice replaces another, hasMessage stays true, so the same message element remains
   * and only its text changes.
   */
  template() {
    const { message, link, showUndo, showLearnMore, showClose, noAria, s } = this.props;
    const { onUndo, onLearnMore, onClose } = this.props;
    // Guards everything below but the error icon and the live region: flags and links that the
    // owner leaves set show nothing once the message is empty.
    const hasMessage = () => message() !== '';
    return (
      <div class="lmr-toast">
        <i class="lmr-icon-error" />
        <If predicate={() => hasMessage() && !showUndo() && (showClose?.() ?? true)}>
          {() => (
            <i
              class="lmr-icon-remove"
              role="link"
              tabindex="0"
              aria-label="Dismiss Notice"
              onTap={() => onClose?.()}
            />
          )}
        </If>
        <div aria-live={() => (noAria() ? 'off' : 'assertive')} aria-atomic="true">
          <If predicate={hasMessage}>{() => <span class="lmr-msg">{message}</span>}</If>
        </div>
        <If predicate={() => hasMessage() && showUndo()}>
          {() => (
            <a class="lmr-undo" role="link" tabindex="0" onTap={() => onUndo?.()}>
              {() => s('shared-calculator-label-toast-undo')}
            </a>
          )}
        </If>
        <If predicate={() => hasMessage() && showLearnMore()}>
          {() => (
            <a
              class="lmr-learn-more-link"
              role="link"
              tabindex="0"
              target="_blank"
              rel="noopener"
              onTap={() => onLearnMore?.()}
            >
              {() => s('shared-calculator-label-toast-learn-more')}
            </a>
          )}
        </If>
        {IfDefined(
          () => (hasMessage() ? link?.() : undefined),
          (given) => (
            <a
              class="lmr-learn-more-link"
              tabindex="0"
              target="_blank"
              rel="noopener"
              href={() => given().url}
            >
              {() => given().text}
            </a>
          ),
        )}
      </div>
    );
  }
}
