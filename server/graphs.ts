/** Saved graphs. Each save is a new version with a hash of its own, and none ever changes. */
import { exampleGraphs, exampleNames } from '#example_graphs';
import type { SavedGraphJSON } from '#main/graph';
import { getStateURL, getThumbURL } from '#main/graph-addresses';
import type { Database } from './database';
import { type FileKind, type GraphFiles, isDraftHash, type StoredFile } from './graph-files';
import { Refusal } from './refusal';
import { Turns } from './turns';

/** In the user's list, a recovery draft, or just at an address that can be shared. */
export type Place = 'list' | 'draft' | 'link';

export interface NewGraph {
  hash: string;
  ownerId?: string;
  place: Place;
  title: string;
  parentHash?: string;
  recoveryParentHash?: string;
  /** Earlier versions, whose place in the owner's list it takes. Some may still be on their way. */
  replacedHashes: string[];
  /** JSON text. */
  state: string;
  /** A PNG file. */
  thumbnail: Buffer;
}

export interface OpenedGraph {
  record: SavedGraphJSON;
  state: StoredFile;
}

interface GraphRow {
  hash: string;
  ownerId: string | null;
  place: Place | 'replaced' | 'awaited' | 'aside' | 'erased';
  title: string;
  parentHash: string | null;
  recoveryParentHash: string | null;
  creationTime: number;
}

const DAYS_AFTER_REPLACING = 7;

/** Everybody waits while so many graphs are removed. */
const PORTION = 100;
const removing = new Turns(1);

export class Graphs {
  /** The graphs whose files are being written, by hash. */
  private _arriving = new Map<string, Promise<void>>();

  constructor(
    private _database: Database,
    private _files: GraphFiles,
  ) {}

  /**
   * The page chooses the hash, so one that exists must never be taken again. Only the same graph may
   * come twice: its first answer can get lost.
   */
  async save(graph: NewGraph): Promise<SavedGraphJSON> {
    const { hash, ownerId } = graph;
    while (this._arriving.has(hash)) await this._arriving.get(hash)!.catch(() => {});
    const known = this._find(hash);
    if (exampleNames.has(hash) || (known && known.ownerId !== (ownerId ?? null))) throw isTaken();
    if (!known || known.place === 'awaited') {
      const arrival = this._store(graph);
      this._arriving.set(hash, arrival);
      await arrival.finally(() => this._arriving.delete(hash));
    } else if (!(await this._files.isSame('states', hash, graph.state))) {
      throw isTaken();
    }
    return describeGraph(this._find(hash)!, ownerId);
  }

  /** The graph at an address, with its state. */
  async open(hash: string, userId?: string): Promise<OpenedGraph | undefined> {
    const state = await this.findFile('states', hash, userId);
    if (!state) return undefined;
    const row = this._find(hash);
    const record = row ? describeGraph(row, userId) : exampleGraphs.find((it) => it.hash === hash);
    return record && { record: { ...record }, state };
  }

  /** Nothing when there is no such graph, or none for this user: drafts are for their owner only. */
  async findFile(kind: FileKind, hash: string, userId?: string): Promise<StoredFile | undefined> {
    if (!exampleNames.has(hash)) {
      const row = this._find(hash);
      if (!row || (isDraftHash(hash) && row.ownerId !== userId)) return undefined;
    }
    return this._files.find(kind, hash);
  }

  /** The newest first. */
  list(ownerId: string, place: Place | 'aside'): SavedGraphJSON[] {
    return this._database
      .prepare<[string, string], GraphRow>(
        'SELECT * FROM graphs WHERE ownerId = ? AND place = ? ORDER BY creationTime DESC, rowid DESC',
      )
      .all(ownerId, place)
      .map((row) => describeGraph(row, ownerId));
  }

  /** A graph leaves the list, but links to it may be with others: its address stays. */
  async remove(ownerId: string, hash: string): Promise<void> {
    const row = this._find(hash);
    // Who did not get the answer asks again.
    if (!row) return;
    if (row.ownerId !== ownerId) throw new Refusal(404, 'graph-not-in-list');
    if (row.place !== 'draft') this._leaveList(ownerId, hash);
    else if (!(await this._remove([hash]))) throw new Refusal(500, 'server-error');
  }

  async clearDrafts(ownerId: string): Promise<void> {
    await this._remove(this.list(ownerId, 'draft').map(({ hash }) => hash!));
  }

  findAll(ownerId: string): string[] {
    return this._database
      .prepare('SELECT hash FROM graphs WHERE ownerId = ?')
      .pluck()
      .all(ownerId) as string[];
  }

  /** Gives graphs to somebody who may never have seen them: they are in no list until that is known. */
  putAside(ownerId: string, hashes: string[]): void {
    this._database
      .prepare(
        `UPDATE graphs SET ownerId = ?, place = iif(place IN ('list', 'draft'), 'aside', place)
        WHERE hash IN (SELECT value FROM json_each(?))`,
      )
      .run(ownerId, JSON.stringify(hashes));
  }

  /** Those of somebody else stay where links lead to them, and their drafts go. */
  settleAside(ownerId: string, areOwn: boolean): void {
    const [draft, graph] = areOwn ? ['draft', 'list'] : ['replaced', 'link'];
    this._database
      .prepare(
        `UPDATE graphs SET place = iif(length(hash) = 20, ?, ?), ownerId = ?
        WHERE ownerId = ? AND place = 'aside'`,
      )
      .run(draft, graph, areOwn ? ownerId : null, ownerId);
  }

  /**
   * Pages that were open when a draft was replaced may offer it for a while. What has not arrived by
   * then will not.
   */
  async dropReplacedDrafts(): Promise<void> {
    const hashes = this._database
      .prepare(
        "SELECT hash FROM graphs WHERE place IN ('replaced', 'awaited') AND creationTime < ?",
      )
      .pluck()
      .all(Date.now() - DAYS_AFTER_REPLACING * 24 * 60 * 60 * 1000) as string[];
    await this._remove(hashes);
  }

  /**
   * Nothing of the owner's graphs stays but that their addresses were used. Tells whether that is so:
   * the disk may refuse to remove a file.
   */
  eraseAll(ownerId: string): Promise<boolean> {
    return this._remove(
      this.findAll(ownerId),
      "UPDATE graphs SET place = 'erased', title = '', ownerId = NULL WHERE hash = ?",
    );
  }

  private async _store(graph: NewGraph): Promise<void> {
    const { hash, state, thumbnail } = graph;
    try {
      await this._files.write('states', hash, state);
      await this._files.write('thumbnails', hash, thumbnail);
      this._insert(graph);
    } catch (error) {
      this._files.remove(hash);
      throw error;
    }
  }

  private _insert({ hash, ownerId, place, title, replacedHashes, ...graph }: NewGraph) {
    const { parentHash = null, recoveryParentHash = null } = graph;
    // Where its row awaits it, a later version came first and has its place in the list.
    const finalPlace = this._find(hash) ? 'link' : place;
    this._database.transaction(() => {
      this._database
        .prepare('INSERT OR REPLACE INTO graphs VALUES (?, ?, ?, ?, ?, ?, ?)')
        .run(hash, ownerId ?? null, finalPlace, title, parentHash, recoveryParentHash, Date.now());
      if (!ownerId || place === 'link') return;
      for (const replaced of replacedHashes) this._leaveList(ownerId, replaced);
      this._replaceDrafts(parentHash, recoveryParentHash, ownerId);
    })();
  }

  /**
   * A draft is of use only until the same run of edits is saved or drafted again. Shared snapshots
   * may stand between the versions of one run.
   */
  private _replaceDrafts(
    parentHash: string | null,
    recoveryParentHash: string | null,
    ownerId: string,
  ) {
    this._database
      .prepare(
        `WITH RECURSIVE earlier (hash) AS (
          VALUES (?), (?)
          UNION
          SELECT recoveryParentHash FROM graphs JOIN earlier USING (hash) WHERE place = 'link'
        )
        UPDATE graphs SET place = 'replaced'
        WHERE hash IN (SELECT hash FROM earlier) AND place = 'draft' AND ownerId = ?`,
      )
      .run(parentHash, recoveryParentHash, ownerId);
  }

  private _find(hash: string): GraphRow | undefined {
    return this._database
      .prepare<[string], GraphRow>('SELECT * FROM graphs WHERE hash = ?')
      .get(hash);
  }

  /** A graph that has not arrived yet will not enter it. */
  private _leaveList(ownerId: string, hash: string) {
    if (exampleNames.has(hash)) return;
    this._database
      .prepare(
        `INSERT INTO graphs VALUES (?, ?, 'awaited', '', NULL, NULL, ?)
        ON CONFLICT DO UPDATE SET place = 'link'
        WHERE ownerId = excluded.ownerId AND place = 'list'`,
      )
      .run(hash, ownerId, Date.now());
  }

  /** Tells whether all are gone. What stays can be removed later. */
  private async _remove(
    hashes: string[],
    sql = 'DELETE FROM graphs WHERE hash = ?',
  ): Promise<boolean> {
    const statement = this._database.prepare(sql);
    let areGone = true;
    for (let i = 0; i < hashes.length; i += PORTION) {
      await removing.take('', () => {
        const portion = hashes.slice(i, i + PORTION);
        const removed = portion.filter((hash) => this._files.remove(hash));
        // Each transaction waits for the disk.
        this._database.transaction(() => {
          for (const hash of removed) statement.run(hash);
        })();
        if (removed.length < portion.length) areGone = false;
      });
    }
    return areGone;
  }
}

function isTaken(): Refusal {
  return new Refusal(400, 'hash-taken');
}

/** Only the owner learns of the versions before: they may hold what was taken out since. */
function describeGraph(row: GraphRow, userId: string | undefined): SavedGraphJSON {
  const isOwner = row.ownerId !== null && row.ownerId === userId;
  return {
    title: row.title,
    thumbUrl: getThumbURL(row.hash),
    stateUrl: getStateURL(row.hash),
    hash: row.hash,
    parent_hash: isOwner ? row.parentHash : null,
    recovery_parent_hash: isOwner ? row.recoveryParentHash : null,
    access: row.place === 'link' ? 'link' : 'all',
    created: new Date(row.creationTime).toUTCString(),
    example: false,
    draft: row.place === 'draft',
  };
}
