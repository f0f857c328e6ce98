/**
 * The controller of everything around the calculator: the header, its menus, the dialogs and the
 * drawer of saved graphs. Their views get it as the prop `controller`.
 *
 * It keeps which menu and which dialog are open, leads to the other controllers of the page, and
 * saves drafts of unsaved work now and then.
 */
import $ from 'jquery';
import { logJSON } from '#analytics/looker';
import type { GraphingCalculator } from '#api/graphing';
import { IS_APPLE } from '#browser';
import { get as getConfig } from '#config';
import { deepEqual } from '#core/lib/deep-equal';
import type { PackedMessage } from '#core/lib/worker-i18n';
import { leaveBreadcrumb } from '#crash_reporter';
import { lookupChar } from '#keys';
import type { MessageVars } from '#lib/fluent-bundle-sequence';
import { parseJSONErrors } from '#lib/parse-json-errors';
import { getQueryParams } from '#lib/parse-query-params';
import type { FailedRequest } from '#main/backend';
import { canRepeat, type GraphsController } from '#main/graphs_controller';
import type LanguageController from '#main/language_controller';
import loadData, { type SignInSite } from '#main/load_data';
import type { MygraphsController } from '#main/mygraphs_controller';
import type { UserController } from '#main/user_controller';
import type { TourController } from '#tours/tour_controller';

export type ModalName =
  | 'none'
  | 'save'
  | 'export-image'
  | 'login'
  | 'signup'
  | 'recover-password'
  | 'hotkeys'
  | 'unsupported-browser'
  | 'account-settings'
  | 'change-email'
  | 'account-reenabled'
  | 'consent'
  | 'contest-submission';

export type MenuName = 'none' | 'share' | 'help' | 'language' | 'account';

/** What the user opened something with. */
export type Device = 'mouse' | 'touch' | 'keyboard' | 'none';

export interface SaveRequest {
  title?: string;
  saveAs?: boolean;
}

export type HeaderAction =
  | { type: 'save-graph'; device?: Device; payload?: SaveRequest }
  | { type: 'edit-title'; device?: Device }
  | { type: 'close-modal' }
  | { type: 'toggle-menu'; payload: MenuName }
  | { type: 'open-mygraphs'; device?: Device }
  | { type: 'close-mygraphs' }
  | { type: 'render' }
  | { type: 'show-modal'; modal: ModalName; device?: Device; error?: string };

/** Choices that outlive the dialog or menu in which they were made. */
export interface ShellState {
  saveDialog?: { copyOnSave: boolean };
  hotkeysDialog?: { shortcutOS: 'mac' | 'windows' };
  artContestURLFromShareMenu?: string;
}

export interface HeaderControllerOptions {
  userController: UserController;
  graphsController: GraphsController;
  tourController: TourController;
  languageController?: LanguageController;
  mygraphsController: MygraphsController;
  api: GraphingCalculator;
  s: (key: string, vars?: MessageVars) => string;
  raw: (text: string, vars?: Record<string, unknown>) => string;
  unpack: (packed: PackedMessage | string | number | null | undefined) => string;
  getLanguage: () => string;
  product: 'graphing' | 'graphing3d' | 'geometry';
}

/** In milliseconds. */
const recoveryInterval = getQueryParams().get('fastAutoSave') ? 5000 : 300_000;
const refreshInterval = 120_000;

export class Controller implements HeaderControllerOptions {
  userController!: UserController;
  graphsController!: GraphsController;
  tourController!: TourController;
  languageController?: LanguageController;
  mygraphsController!: MygraphsController;
  api!: GraphingCalculator;
  s!: HeaderControllerOptions['s'];
  raw!: HeaderControllerOptions['raw'];
  unpack!: HeaderControllerOptions['unpack'];
  getLanguage!: () => string;
  product!: HeaderControllerOptions['product'];

  readonly state: ShellState = {};
  _openModal: ModalName = 'none';
  _modalDevice: Device = 'none';
  _modalStartingError = '';
  _openMenu: MenuName = 'none';
  _disablePrintAndExport = false;
  /** The work that the last draft holds. */
  lastRecoveryState: object = {};

  private _isDispatching = false;

  constructor(options: HeaderControllerOptions) {
    Object.assign(this, options);
    this.languageController?.setHeaderController(this);
    this.hookupControllers();
    this.hookupHotkeys();
    this.checkRecoveryState();
  }

  /** Views may pass the function on by itself. */
  dispatch = (action: HeaderAction): void => {
    leaveBreadcrumb('dispatch::header-controller', action);
    if (this._isDispatching) {
      throw new Error(`Cannot dispatch "${action.type}" in the middle of a dispatch.`);
    }
    this._isDispatching = true;
    try {
      if (this._run(action)) this.triggerRender();
    } finally {
      this._isDispatching = false;
    }
  };

  /** Tells whether the action is known. */
  private _run(action: HeaderAction): boolean {
    switch (action.type) {
      case 'save-graph':
        this.saveGraph(action.device, action.payload);
        return true;
      case 'edit-title':
        this.launchEditTitle();
        return true;
      case 'close-modal':
        this.closeModal();
        return true;
      case 'toggle-menu':
        this.setOpenMenu(action.payload);
        return true;
      case 'open-mygraphs':
        this.mygraphsController.openMygraphs(action);
        return true;
      case 'close-mygraphs':
        this.mygraphsController.closeMygraphs();
        return true;
      case 'show-modal':
        this.showModal(action.modal, action.device, action.error);
        return true;
      case 'render':
        return true;
      default:
        return false;
    }
  }

  /** Updates the views around the calculator. The page puts its own function here. */
  triggerRender(): void {}

  // Links to the other controllers

  hookupControllers(): void {
    const { userController, graphsController, mygraphsController } = this;
    const render = () => this.triggerRender();
    for (const source of [mygraphsController, userController, graphsController]) {
      source.observeEvent('triggerRender', render);
    }
    mygraphsController.observeEvent('onOpenMygraphs', () => {
      const isOld = graphsController.millisecondsSinceSync() > refreshInterval;
      if (this.isLoggedIn() && isOld) graphsController.refreshGraphs();
    });
    userController.observeEvent('logout', () => {
      // Afterwards nothing can be stored in this user's name.
      graphsController.deleteNow();
      graphsController.sendSaves();
      this.saveRecoveryState();
    });
    userController.observeEvent('loginChanged', () => {
      // What somebody else left in the calculator is no lost work of who logs in after them.
      if (this.isLoggedIn() && graphsController.isOfAnotherUser()) {
        this.lastRecoveryState = graphsController.getWork();
      }
      mygraphsController.recoveryAttempted = false;
      // One user may follow another without a logout in between.
      graphsController.clear();
      if (this.isLoggedIn()) {
        graphsController.sendSaves();
        graphsController.refreshGraphs();
      }
      if (this.mustConsentToCollection()) this.showModal('consent');
    });
    userController.observeEvent('userUpdated', () => {
      if (this.getOpenModal() === 'consent') this.closeModal();
    });
  }

  hookupHotkeys(): void {
    $(document).on('keydown', (event) => {
      const { ctrlKey, metaKey, altKey, shiftKey } = event;
      const [primary, other] = IS_APPLE ? [metaKey, ctrlKey] : [ctrlKey, metaKey];
      if (!primary || other || altKey) return;
      const action = getHotkeyAction(lookupChar(event), shiftKey === true);
      if (!action) return;
      event.preventDefault();
      event.stopPropagation();
      // Whoever holds the keys down has not read what a dialog asks.
      if (event.originalEvent?.repeat) return;
      if (!this.hasOpenModal()) this.dispatch(action);
      else if (action.type === 'save-graph') {
        document.querySelector<HTMLFormElement>('.lmr-save-form')?.requestSubmit();
      }
    });
  }

  // Menus and dialogs

  getOpenMenu(): MenuName {
    return this._openMenu;
  }

  getOpenModal(): ModalName {
    return this._openModal;
  }

  hasOpenModal(): boolean {
    return this._openModal !== 'none';
  }

  getModalDevice(): Device {
    return this._modalDevice;
  }

  /** What the dialog shows as an error when it opens. */
  getModalStartingError(): string {
    return this._modalStartingError;
  }

  /** Dialogs then focus their first control. */
  wasModalOpenedWithKeyboard(): boolean {
    return this._modalDevice === 'keyboard';
  }

  /** The question for consent stays until it is answered, and comes back after any other dialog. */
  closeModal(): void {
    this._openModal = this.mustConsentToCollection() ? 'consent' : 'none';
    this._modalStartingError = '';
    this.triggerRender();
  }

  closeMenu(): void {
    this._openMenu = 'none';
  }

  showModal(name: ModalName, device: Device = 'none', error = ''): void {
    this.closeMenu();
    this._modalDevice = device;
    this._modalStartingError = error;
    this._openModal = name;
  }

  /** Closes the menu if it is the open one. */
  setOpenMenu(name: MenuName): void {
    this._openMenu = name === this._openMenu ? 'none' : name;
  }

  openSaveDialog(): void {
    this.showModal('save');
    this.dispatch({ type: 'render' });
  }

  launchEditTitle(): void {
    this.closeMenu();
    if (this._isSavingOff()) return;
    this.showModal(this.isLoggedIn() ? 'save' : 'signup');
  }

  // Saving

  saveGraph(device?: Device, payload?: SaveRequest): void {
    if (this._isSavingOff()) return;
    if (!this.isLoggedIn()) {
      this.showModal('signup', device);
      return;
    }
    if (!payload && this.graphsController.isOfAnotherUser()) {
      this.showModal('save', device);
      return;
    }
    this.graphsController.save({ newTitle: payload?.title, saveCopy: payload?.saveAs === true });
    this.closeModal();
  }

  /** Saves at once, and lets the user name a graph that has no title. */
  simpleSave(): void {
    const { graphsController } = this;
    const isOfAnotherUser = graphsController.isOfAnotherUser();
    if (isOfAnotherUser || !graphsController.isCurrentGraphTitled()) this.openSaveDialog();
    if (!isOfAnotherUser) graphsController.save();
    this.dispatch({ type: 'render' });
  }

  /** Sends a draft, unless there is nothing new to keep. */
  saveRecoveryState(): JQuery.Promise<unknown, unknown> {
    const { graphsController } = this;
    const isDue =
      this.isLoggedIn() && graphsController.hasUnsavedChanges() && !graphsController.isBeingSaved();
    const work = graphsController.getWork();
    if (!isDue || deepEqual(work, this.lastRecoveryState)) return $.Deferred().reject().promise();
    this.lastRecoveryState = work;
    return graphsController.saveRecoveryGraph().fail((failed) => {
      // The next interval tries again.
      if (canRepeat(failed) && this.lastRecoveryState === work) this.lastRecoveryState = {};
    });
  }

  /** Looks for new work once per interval, as long as the page lives. */
  checkRecoveryState(): void {
    setTimeout(() => {
      this.checkRecoveryState();
      this.saveRecoveryState();
    }, recoveryInterval);
  }

  isGraphComplexEnoughForContest(): boolean {
    const items = this.api.getState().expressions?.list ?? [];
    const [first] = items;
    return !(items.length === 1 && first.type === 'expression' && !first.latex);
  }

  // The user

  isLoggedIn(): boolean {
    return this.userController.isLoggedIn();
  }

  hasConsentedToCollection(): boolean {
    return this.userController.hasConsentedToCollection();
  }

  mustConsentToCollection(): boolean {
    return this.isLoggedIn() && !this.hasConsentedToCollection();
  }

  isConsentingToCollection(): boolean {
    return this.userController.isConsentingToPrivacy();
  }

  privacyConsentFailed(): boolean {
    return this.userController.didPrivacyConsentFail();
  }

  // What this page offers

  disablePrintAndExport(): void {
    this._disablePrintAndExport = true;
  }

  shouldDisablePrintAndExport(): boolean {
    return this._disablePrintAndExport;
  }

  getProduct(): HeaderControllerOptions['product'] {
    return this.product;
  }

  getOpenText(): string {
    const name = this.product === 'geometry' ? 'construction' : 'graph';
    return this.s(`account-shell-button-open-${name}`);
  }

  isInMaintenanceMode(): boolean {
    return Boolean(getConfig('maintenance'));
  }

  /** The notice of a page that shows features before their release. */
  getPreviewParams(): { url: string; message: string } | null {
    if (!getConfig('previewMode')) return null;
    return {
      url: String(getConfig('previewFeedbackUrl')),
      message: String(getConfig('previewMessage')),
    };
  }

  private _isSavingOff(): boolean {
    return this.getPreviewParams() !== null || this.isInMaintenanceMode();
  }

  isDecimalToFractionEnabled(): boolean {
    return Boolean(getConfig('decimalToFraction'));
  }

  isArtContestEnabled(): boolean {
    return false;
  }

  /** Who signs up is not asked for a role. */
  getLimitedSignupRole(): 'student' {
    return 'student';
  }

  getSignInSites(): readonly SignInSite[] {
    return loadData?.signInSites ?? ['google', 'apple'];
  }

  // Help for views

  getSomethingWentWrongText(): string {
    return this.s('account-shell-error-unknown');
  }

  logJSON(eventType: string, payload: object): void {
    logJSON(eventType, payload);
  }

  parseJSONErrors(failed: Partial<FailedRequest>): string[] {
    return parseJSONErrors(failed);
  }
}

export type { Controller as HeaderController };

function getHotkeyAction(char: string | undefined, hasShift: boolean): HeaderAction | undefined {
  if (char === 'S') return { type: hasShift ? 'edit-title' : 'save-graph', device: 'keyboard' };
  if (char === 'O' && !hasShift) return { type: 'open-mygraphs', device: 'keyboard' };
  return undefined;
}
