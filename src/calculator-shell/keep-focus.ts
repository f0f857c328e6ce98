/**
 * Sees to it that the focus is never lost with the control that had it: a link to log in goes when the
 * user has logged in, a row of the drawer when its graph is deleted.
 */

/** What comes closest to a control that is gone. The first one that there is counts. */
const substitutes = [
  '.resources-open .lmr-action-newblankgraph',
  '.lmr-account-link',
  '.lmr-accounts .lmr-action-login',
  // On a phone, the account is in the drawer.
  '.lmr-header .lmr-action-opendrawer',
];

let isLost = false;

/** Runs an update of the page around the calculator. */
export function keepFocus(update: () => void): void {
  const focused = document.activeElement;
  const row = focused?.closest('.saved-graph');
  const rows = [row, row?.nextElementSibling, row?.previousElementSibling];
  // It may have lost the focus earlier, with a button that gave way to a spinner.
  const accountDialog = document.querySelector('.lmr-shared-modal-container');
  update();
  isLost ||= [focused, accountDialog].some((it) => it?.isConnected === false);
  // While the user is being logged out, the link to log in is still to come.
  if (!isLost || document.querySelector('.logout-progress-notice')) return;
  isLost = false;
  const control = [
    ...rows.map((it) => it?.querySelector<HTMLElement>('[tabindex="0"]')),
    ...substitutes.map((selector) => document.querySelector<HTMLElement>(selector)),
  ].find((it) => it && it.getClientRects().length > 0);
  if (document.activeElement === document.body) control?.focus();
}
