/*
 * Sends the current graph and a small picture of it as a form post, since a form can open its
 * answer in a new window. Without a grapher or a root element nothing is sent.
 */
import type GraphingController from '#main/controller';
import { site } from '#settings';

const thumbnail = { width: 100, height: 100 };

/** Posts the graph to the site, which opens it in a new window. */
export function openOnWeb(controller: GraphingController) {
  controller.runAfterDispatch(() => {
    const { grapher, rootElt, graphSettings } = controller;
    if (!grapher || !rootElt) return;
    const isTest = graphSettings.config.getProperty('crossOriginSaveTest');
    const form = document.createElement('form');
    form.method = 'POST';
    form.target = '_blank';
    // An empty address leaves a path that the browser resolves against the current page's own
    // origin.
    form.action = `${isTest ? '' : site.address}/api/v1/calculator/cross_origin_save`;
    form.hidden = true;
    const fields = {
      is_open_on_web: 'true',
      my_graphs: 'false',
      is_update: 'false',
      calc_state: JSON.stringify(controller.getState()),
      thumb_data: grapher.screenshot(thumbnail),
    };
    for (const [name, value] of Object.entries(fields)) {
      const input = document.createElement('input');
      Object.assign(input, { type: 'hidden', name, value });
      form.append(input);
    }
    // Browsers do not submit a form that is outside the document.
    rootElt.append(form);
    form.submit();
    form.remove();
  });
}
