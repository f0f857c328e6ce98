/** The controller of the shell for tests: with real accounts, but without graphs and calculator. */
import $ from 'jquery';
import { vi } from 'vitest';
import * as I18n from '#lib/i18n';
import type { FailedRequest } from '#main/backend';
import { UserController } from '#main/user_controller';
import { ObservableModel } from '#observable_model';
import { Controller, type HeaderControllerOptions } from './controller';

export const user = { userId: '7', name: 'Mira Stone', email: 'mira@example.org' };

/**
 * Imitates the graphs controller with fields that a test may set and spies that it may inspect. It
 * starts with unsaved changes and as though it had never been synced.
 */
class FakeGraphs extends ObservableModel {
  /**
   * Reads version when called, so after a test sets version to 2 both getState() and getWork()
   * report 2.
   */
  api = { getState: () => ({ version: this.version }) };
  version = 1;
  isUnsaved = true;
  /** In milliseconds. */
  age = Number.POSITIVE_INFINITY;
  save = vi.fn();
  clear = vi.fn();
  refreshGraphs = vi.fn();
  /**
   * Already resolved, so whatever waits for the recovery copy goes on without a server.
   */
  saveRecoveryGraph = vi.fn(() => $.Deferred<void, FailedRequest>().resolve().promise());
  getWork = () => ({ version: this.version });
  hasUnsavedChanges = () => this.isUnsaved;
  isBeingSaved = () => false;
  deleteNow = vi.fn();
  sendSaves = vi.fn();
  isOfAnotherUser = () => false;
  isCurrentGraphTitled = () => false;
  millisecondsSinceSync = () => this.age;
}

class FakeDrawer extends ObservableModel {
  recoveryAttempted = true;
  /**
   * Raises the event though no drawer opens, so that its listeners still react.
   */
  openMygraphs = vi.fn(() => this.triggerEvent('onOpenMygraphs'));
  closeMygraphs = vi.fn();
}

export function createShell() {
  const graphs = new FakeGraphs();
  const drawer = new FakeDrawer();
  const userController = new UserController();
  // The cast lets the partial fakes pass the type check, so a method they lack shows up only when
  // a test runs.
  const controller = new Controller({
    userController,
    graphsController: graphs,
    mygraphsController: drawer,
    api: graphs.api,
    s: I18n.s,
    raw: I18n.raw,
    unpack: I18n.unpack,
    getLanguage: () => 'en',
    product: 'graphing',
  } as unknown as HeaderControllerOptions);
  return { controller, userController, graphs, drawer };
}
