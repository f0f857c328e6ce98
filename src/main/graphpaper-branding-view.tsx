/** The logo at the bottom right of the graph paper, which may lead to an editable copy of the graph. */
import { Class, Switch } from '#lmrview';
import type GraphingController from '#main/controller';

/**
 * Mode, address and texts are read through functions, so the view can ask the controller again
 * instead of keeping what it first got.
 */
export class GraphpaperBrandingView extends Class<{ controller: () => GraphingController }> {
  template() {
    const { controller } = this.props;
    const label = () => controller().s('graphing-calculator-narration-edit-on-lumaro');
    const text = () => controller().s('graphing-calculator-link-edit-on-lumaro');
    return (
      <Switch key={() => controller().getBrandingMode()}>
        {(mode) => {
          switch (mode) {
            // The browser follows this link itself. A missing edit link becomes an empty address,
            // and noopener keeps the opened page from reaching this window.
            case 'static-edit-link':
              return (
                <div class="lmr-graphpaper-branding">
                  <a
                    href={() => controller().getEditLink() ?? ''}
                    target="_blank"
                    rel="noopener"
                    aria-label={label}
                  >
                    {text}
                    <i class="lmr-icon-lumaro" />
                  </a>
                </div>
              );
            // No address is needed here, because a tap hands the work to the controller. A div is
            // no link to the browser, so the role and the tabindex make it announced and focusable
            // as one.
            case 'edit-link':
              return (
                <div class="lmr-graphpaper-branding">
                  <div
                    class="lmr-edit-branding"
                    role="link"
                    tabindex="0"
                    aria-label={label}
                    onTap={() => controller().dispatch({ type: 'open-on-web' })}
                  >
                    {text}
                    <i class="lmr-icon-lumaro" />
                  </div>
                </div>
              );
            // Any mode but the two above shows the logo alone, without text or handler.
            default:
              return (
                <div class="lmr-graphpaper-branding lmr-unclickable">
                  <i class="lmr-icon-lumaro" />
                </div>
              );
          }
        }}
      </Switch>
    );
  }
}
