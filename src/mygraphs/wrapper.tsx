/** Binds the drawer of saved graphs to the controllers of the page. */
import type { HeaderController, ModalName } from '#calculator-shell/controller';
import AppBridge from '#lib/app-bridge';
import { Class } from '#lmrview';
import type { MakeAPI } from './graph-preview';
import { Mygraphs } from './mygraphs';

interface MygraphsWrapperProps {
  controller: () => HeaderController;
  /** Builds the calculator that previews a graph. */
  makeAPI: MakeAPI;
}

/**
 * Holds no state of its own: each prop is a small function that reads from a controller or
 * forwards a call to it. The arrows also keep each method bound to its controller, which passing
 * the bare method would lose.
 */
export class MygraphsWrapper extends Class<MygraphsWrapperProps> {
  template() {
    const { controller, makeAPI } = this.props;
    // These three are picked once, when the template runs, and the closures below keep them. The
    // calls that go through controller() look it up anew each time, so only those would follow a
    // replaced controller.
    const { graphsController, mygraphsController, userController } = controller();
    // The device is reported as 'mouse' for every modal opened from here, whatever input the user
    // really used. The account settings, signup and login props differ only in the modal name.
    const showModal = (modal: ModalName) =>
      controller().dispatch({ type: 'show-modal', modal, device: 'mouse' });
    return (
      <Mygraphs
        isOpen={() => mygraphsController.isMygraphsOpen()}
        graphsController={() => graphsController}
        controller={controller}
        maintenanceMode={() => controller().isInMaintenanceMode()}
        previewMode={() => controller().getPreviewParams()}
        accountsEnabled={() => true}
        closeDrawer={() => controller().dispatch({ type: 'close-mygraphs' })}
        openBlankGraph={() => mygraphsController.openBlankGraph()}
        onOpenGraph={(graph) => mygraphsController.onOpenGraph(graph)}
        openGraphBehindCover={(graph) => mygraphsController.openGraphBehindCover(graph)}
        getThumbnail={() => mygraphsController.getThumbnail()}
        onLogout={() => userController.logout()}
        onEditAccount={() => showModal('account-settings')}
        onCreateAccount={() => showModal('signup')}
        onSignIn={() => showModal('login')}
        refreshGraphs={() => graphsController.refreshGraphs()}
        simpleSave={() => controller().simpleSave()}
        openSaveDialog={() => controller().openSaveDialog()}
        didGraphChange={() => graphsController.hasUnsavedChanges()}
        versionNumber={() => AppBridge.versionNumber}
        makeAPI={makeAPI}
      />
    );
  }
}
