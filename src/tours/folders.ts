/*
 * Derives the current step from the state of a matching folder: title, content, collapsed, hidden.
 * The conditions are tested in that order, so undoing an earlier one, for instance by emptying the
 * folder, brings its step back. Only the title needs memory between calls, since a pause in typing
 * can't be read from the folder itself.
 */
import type { FolderModel } from '#graphing-calc/models/folder';
import { GRAPHABLE_EXP, type Predicate } from '#predicates/common';
import { BaseTour } from './base_tour';
import { bold, headed, hint, math } from './markup';
import { select } from './selection';
import { findNewItemEntry } from './table-parts';
import type { TourStep } from './tour_manager';

const IS_FOLDER: Predicate = (item) => item.type === 'folder';
/**
 * Not every item type has a folderId, hence the test with "in"; an empty one counts as being in no
 * folder.
 */
const LOOSE_GRAPHABLE_EXP: Predicate = (item) =>
  GRAPHABLE_EXP(item) && !('folderId' in item && item.folderId);

/** How long a title must stay the same before it counts as typed, in milliseconds. */
const typingPause = 1000;

/** Make a folder, name it, fill it, close it and hide it. */
export class FoldersTour extends BaseTour {
  /** The title last seen, and when it changed. */
  cachedTitle: string | undefined;
  lastChange = 0;

  protected override readonly subject = IS_FOLDER;

  protected findStep(): TourStep | undefined {
    const folder = this.getMatchingExpModel(IS_FOLDER);
    const row = folder && this.getSelectorById(folder.id);
    // The type test narrows the model for _useFolder. Without a folder, or without a row for it,
    // the tour is back at making one.
    return folder?.type === 'folder' && row ? this._useFolder(folder, row) : this._makeFolder();
  }

  private _makeFolder(): TourStep {
    // The entry is the target while it can be found; until then the button for adding items is.
    const entry = findNewItemEntry('folder');
    if (entry) return { content: this.label('folders-option'), sel: entry };
    return {
      content: headed(this.label('folders-start'), this.label('new-item')),
      sel: '.lmr-add-expression-btn',
    };
  }

  private _useFolder(folder: FolderModel, row: JQuery): TourStep {
    // Must run before the pause is measured. With a change at 0 ms and another at 700 ms, the
    // naming step stays until a call at 1700 ms or later.
    if (folder.title !== this.cachedTitle) {
      this.cachedTitle = folder.title;
      this.lastChange = Date.now();
    }
    // An empty title never counts as typed, however long it stays.
    if (!this.cachedTitle || Date.now() - this.lastChange < typingPause) {
      return { content: this.label('folders-name'), sel: row };
    }
    const scrollContainer = this.expList();
    if (this.controller.getNumberOfItemsInFolder(folder.id) === 0) {
      return { ...this._fillFolder(), scrollContainer };
    }
    if (!folder.collapsed) {
      return {
        content: `${bold(this.label('folders-great-start'))} ${this.label('folders-collapse')}`,
        sel: select('.lmr-caret-container', row),
        scrollContainer,
      };
    }
    if (!folder.hidden) {
      return {
        position: 's',
        content: bold(this.label('folders-did-you-know')) + this.label('folders-hide'),
        sel: select('.lmr-circular-icon', row),
        scrollContainer,
      };
    }
    return {
      final: true,
      endingMsg: this.label('great-job'),
      sel: '.lmr-exppanel-container',
      scrollContainer,
    };
  }

  private _fillFolder(): TourStep {
    // An expression outside any folder can be dragged in at once. If there is none, the user is
    // asked for a new equation, which a later call can then find here.
    const loose = this.getMatchingExpSelector(LOOSE_GRAPHABLE_EXP);
    if (loose) {
      return {
        content: this.label('folders-grab') + hint(this.label('folders-indicator')),
        sel: loose,
      };
    }
    const equation = math('x+y=3');
    return {
      content: `${bold(this.label('awesome'))} ${this.label('folders-new-equation', { equation })}`,
      sel: this.getAvailableExp(),
      delayBeforeExit: 500,
    };
  }
}
