import type { FolderModel } from '#graphing-calc/models/folder';
import { GRAPHABLE_EXP, type Predicate } from '#predicates/common';
import { BaseTour } from './base_tour';
import { bold, hint, lineBreak, math } from './markup';
import { select } from './selection';
import { findNewItemEntry } from './table-parts';
import type { TourStep } from './tour_manager';

const IS_FOLDER: Predicate = (item) => item.type === 'folder';
const LOOSE_GRAPHABLE_EXP: Predicate = (item) =>
  GRAPHABLE_EXP(item) && !('folderId' in item && item.folderId);

/** How long a title must stay the same before it counts as typed, in milliseconds. */
const typingPause = 1000;

/** Make a folder, name it, fill it, close it and hide it. */
export class FoldersTour extends BaseTour {
  /** The title last seen, and when it changed. */
  cachedTitle: string | undefined;
  lastChange = 0;

  override shouldPopup(): boolean {
    return this.getMatchingExpId(IS_FOLDER) !== null;
  }

  update(): TourStep | undefined {
    const guard =
      this.requireResourcesNotOpen() ??
      this.requireExpressionsVisible() ??
      this.requireNotEditListMode();
    if (guard) return guard;
    const folder = this.getMatchingExpModel(IS_FOLDER);
    const row = folder && this.getSelectorById(folder.id);
    return folder?.type === 'folder' && row ? this._useFolder(folder, row) : this._makeFolder();
  }

  private _makeFolder(): TourStep {
    const entry = findNewItemEntry('folder');
    if (entry) return { position: 'e', content: this.label('folders-option'), sel: entry };
    return {
      position: 'e',
      content: bold(this.label('folders-start')) + lineBreak + this.label('new-item'),
      sel: '.lmr-add-expression-btn',
    };
  }

  private _useFolder(folder: FolderModel, row: JQuery): TourStep {
    if (folder.title !== this.cachedTitle) {
      this.cachedTitle = folder.title;
      this.lastChange = Date.now();
    }
    if (!this.cachedTitle || Date.now() - this.lastChange < typingPause) {
      return { position: 'e', content: this.label('folders-name'), sel: row };
    }
    const scrollContainer = this.expList();
    if (this.controller.getNumberOfItemsInFolder(folder.id) === 0) {
      return { position: 'e', ...this._fillFolder(), scrollContainer };
    }
    if (!folder.collapsed) {
      return {
        position: 'e',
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
      position: 'e',
      endingMsg: this.label('great-job'),
      sel: '.lmr-exppanel-container',
      scrollContainer,
    };
  }

  private _fillFolder(): TourStep {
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
