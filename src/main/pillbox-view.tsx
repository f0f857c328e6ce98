/** The column of buttons at the top right of the graph paper, and the branding in its corner. */
import './pillbox-view.css';
import type { ConfigOptions } from '#graphing-calc/json/config-options';
import { Class, If } from '#lmrview';
import type GraphingController from '#main/controller';
import { GraphpaperBrandingView } from '#main/graphpaper-branding-view';
import { ResetButtonView } from '#main/reset-button-view';
import { GraphSettingsView } from '#main/settings-view';
import { ZoomButtonsView } from '#main/zoom-buttons-view';

/** The place of one button, in pixels. */
const LEAST_HEIGHT = 53;

/**
 * The props hold a function that gives the controller, so each check below asks for the current
 * one and nothing is stored here.
 */
export class PillboxView extends Class<{ controller: () => GraphingController }> {
  /**
   * The branding stands outside the outer condition, so it stays when the buttons go.
   */
  template() {
    const { controller } = this.props;
    const label = () => controller().s('graphing-calculator-narration-graph-settings-controls');
    return (
      <div>
        <If predicate={() => this._hasButtons() && !this._isCovered()}>
          {() => (
            <div class="lmr-pillbox-container" role="group" aria-label={label}>
              <div class="lmr-overgraph-pillbox-elements">
                <If predicate={() => this.showSettings()}>
                  {() => <GraphSettingsView controller={controller} />}
                </If>
                <If predicate={() => this.showReset()}>
                  {() => <ResetButtonView controller={controller} />}
                </If>
                <If predicate={() => this.showZoom()}>
                  {() => <ZoomButtonsView controller={controller} />}
                </If>
              </div>
            </div>
          )}
        </If>
        <GraphpaperBrandingView controller={controller} />
      </div>
    );
  }

  /**
   * Without this check, a group with a label but no buttons would remain when all three are off.
   */
  private _hasButtons(): boolean {
    return this.showSettings() || this.showReset() || this.showZoom();
  }

  /** In a low window the list may stand where the buttons are. */
  private _isCovered(): boolean {
    // Only a narrow layout with a visible list can cover the buttons. A list with its top at 40
    // and a height of 200 does, as 40 < 53; with its top at 53, or a height of 0, it does not.
    // While the graph settings are open, the buttons stay wherever the list is.
    const controller = this.props.controller();
    if (!controller.isNarrow() || !controller.isListVisible()) return false;
    const { list } = controller.computeMajorLayout();
    return list.height > 0 && list.top < LEAST_HEIGHT && !controller.isGraphSettingsOpen();
  }

  /**
   * The result has the type of the named option, so the callers need no casts.
   */
  private getOption<Name extends keyof ConfigOptions>(name: Name): ConfigOptions[Name] {
    return this.props.controller().getGraphSettings().config.getProperty(name);
  }

  private showSettings(): boolean {
    return this.getOption('settingsMenu');
  }

  private showReset(): boolean {
    // The option alone is not enough: there must also be a default state to return to.
    const isWanted = this.getOption('showResetButtonOnGraphpaper');
    return isWanted && this.props.controller().hasDefaultState();
  }

  private showZoom(): boolean {
    return this.getOption('zoomButtons');
  }
}
