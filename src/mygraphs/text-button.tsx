/** Buttons that look like links, in the notices of the drawer. */
import type { MessageLookup } from '#lib/fluent-bundle-sequence';

interface TextButton {
  class: string;
  onTap: () => void;
}

function textButton(text: () => string, { class: name, onTap }: TextButton) {
  return (
    <span class={`lmr-text-button ${name}`} role="button" tabindex="0" onTap={onTap}>
      {text}
    </span>
  );
}

/** What can be done about a failure. */
export function retryOrCancel(s: MessageLookup, retry: TextButton, cancel: TextButton) {
  return [
    textButton(() => s('account-shell-button-mygraphs-try-again'), retry),
    <span>{() => s('account-shell-text-mygraphs-or')}</span>,
    textButton(() => s('account-shell-button-mygraphs-cancel'), cancel),
  ];
}
