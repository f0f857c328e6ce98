/** Tells at the foot of the drawer whether the list of saved graphs is up to date. */
import './user-bar.css';
import type { MessageLookup } from '#lib/fluent-bundle-sequence';
import { Class, SwitchUnion } from '#lmrview';

/**
 * Syncing and failure are two separate flags and may both be true; the template gives syncing
 * precedence.
 */
interface SyncingStatusBarProps {
  isSyncingGraphs: () => boolean;
  didSyncFail: () => boolean;
  requestSyncGraphs: () => void;
  s: MessageLookup;
}

export class SyncingStatusBar extends Class<SyncingStatusBarProps> {
  template() {
    const { isSyncingGraphs, didSyncFail, requestSyncGraphs, s } = this.props;
    return (
      <div
        class={() => ({
          'syncing-status-bar': true,
          visible: isSyncingGraphs() || didSyncFail(),
        })}
      >
        {SwitchUnion(() => (isSyncingGraphs() ? 'syncing' : didSyncFail() ? 'failed' : 'synced'), {
          syncing: () => (
            <div class="lmr-pulsing">{() => s('account-shell-text-mygraphs-updating-graphs')}</div>
          ),
          // This face is also the fallback: with both flags false the switch picks it while the
          // container loses its 'visible' class.
          synced: () => (
            <div>
              <i class="lmr-icon-check" aria-hidden="true" />
              {() => s('account-shell-text-mygraphs-synced')}
            </div>
          ),
          // Reached only while no sync runs. A tap asks for another sync, and once isSyncingGraphs
          // turns true the pulsing text takes over, even if didSyncFail is still true.
          failed: () => (
            <div class="lmr-offline" role="button" tabindex="0" onTap={requestSyncGraphs}>
              {() => s('account-shell-button-mygraphs-offline-try-again')}
            </div>
          ),
        })}
      </div>
    );
  }
}
