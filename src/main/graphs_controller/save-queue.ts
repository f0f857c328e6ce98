/**
 * What the user has saved and the server has not confirmed, in the order in which it was asked for.
 *
 * A save is settled when it is made, and goes out beside those that have no answer yet. Once a version
 * of a graph is stored, it does not matter any more what becomes of the earlier ones.
 */
import type { Graph } from '#main/graph';
import type { Destination } from './products';

export interface Save {
  readonly version: Graph;
  /** Tells it from what the user makes later. */
  readonly work: object;
  /** The open graph that it is a version of. */
  readonly source: Graph;
  readonly destination: Destination;
  isUnderWay: boolean;
}

export class SaveQueue {
  private _saves: Save[] = [];

  add(save: Save) {
    this._saves.push(save);
  }

  isEmpty(): boolean {
    return this._saves.length === 0;
  }

  isSending(): boolean {
    return this._saves.some(({ isUnderWay }) => isUnderWay);
  }

  getSavesOf(graph: Graph): Save[] {
    return this._saves.filter(({ source }) => source === graph);
  }

  /** The last version of each graph that this user has saved, unless it is under way. */
  getWaiting(userId: string): Save[] {
    return this._saves.filter(
      (save) =>
        !save.isUnderWay &&
        save.version.ownerId === userId &&
        save === this.getSavesOf(save.source).at(-1),
    );
  }

  /** Tells whether the save still counts. */
  confirm(save: Save): boolean {
    const position = this._saves.indexOf(save);
    const stays = (it: Save, index: number) => it.source !== save.source || index > position;
    if (position !== -1) this._saves = this._saves.filter(stays);
    return position !== -1;
  }

  /** Tells whether the save still counts. */
  fail(save: Save, canRepeat: boolean): boolean {
    const isKnown = this._saves.includes(save);
    save.isUnderWay = false;
    if (!canRepeat) this._saves = this._saves.filter((it) => it !== save);
    return isKnown;
  }
}
