/** Saved graphs. Each save is a new version with a hash of its own, and none ever changes. */
import { exampleGraphs, exampleNames } from '#example_graphs';
import type { SavedGraphJSON } from '#main/graph';
import { getStateURL, getThumbURL } from '#main/graph-addresses';
import type { Database } from './database';
import type { GraphFiles } from './graph-files';
import { Refusal } from './refusal';

/** In the user's list, a recovery draft, or just at an address that can be shared. */
export type Place = 'list' | 'draft' | 'link';

export interface NewGraph {
  hash: string;
  ownerId?: string;
  place: Place;
  title: string;
  parentHash?: string;
  recoveryParentHash?: string;
  /** Takes the parent out of the owner's list. */
  isUpdate: boolean;
  /** JSON text. */
  state: string;
  /** A PNG file. */
  thumbnail: Buffer;
}

interface GraphRow {
  hash: string;
  ownerId: string | null;
  place: Place | 'replaced' | 'erased';
  title: string;
  parentHash: string | null;
  recoveryParentHash: string | null;
  creationTime: number;
}

const DAYS_AFTER_REPLACING = 7;

export class Graphs {
  constructor(
    private _database: Database,
    private _files: GraphFiles,
  ) {}

  /** The page chooses the hash, so one that exists must never be taken again. */
  save(graph: NewGraph): SavedGraphJSON {
    const { hash, ownerId, place, title } = graph;
    const isTaken = exampleNames.has(hash) || this._find(hash);
    if (isTaken) throw new Refusal(400, 'hash-taken');
    const { parentHash = null, recoveryParentHash = null } = graph;
    this._database.transaction(() => {
      this._database
        .prepare('INSERT INTO graphs VALUES (?, ?, ?, ?, ?, ?, ?)')
        .run(hash, ownerId ?? null, place, title, parentHash, recoveryParentHash, Date.now());
      this._files.write('states', hash, graph.state);
      this._files.write('thumbnails', hash, graph.thumbnail);
      if (!ownerId || place === 'link') return;
      if (graph.isUpdate && parentHash) this._leaveList(ownerId, parentHash);
      this._replaceDrafts(parentHash, recoveryParentHash, ownerId);
    })();
    return describeGraph(this._find(hash)!);
  }

  /** The graph at an address, with its state. Drafts are for their owner only. */
  async open(hash: string, userId?: string): Promise<SavedGraphJSON | undefined> {
    const row = this._find(hash);
    const isPrivate = row?.place === 'draft' || row?.place === 'replaced';
    if (isPrivate && row?.ownerId !== userId) return undefined;
    const graph = row ? describeGraph(row) : exampleGraphs.find((it) => it.hash === hash);
    const state = graph && (await this._files.read('states', hash));
    return state && { ...graph, state: JSON.parse(state.toString()) };
  }

  /** The newest first. */
  list(ownerId: string, place: Place): SavedGraphJSON[] {
    return this._database
      .prepare<[string, string], GraphRow>(
        'SELECT * FROM graphs WHERE ownerId = ? AND place = ? ORDER BY creationTime DESC, rowid DESC',
      )
      .all(ownerId, place)
      .map(describeGraph);
  }

  /** A graph leaves the list, but links to it may be with others: its address stays. */
  remove(ownerId: string, hash: string): void {
    const row = this._find(hash);
    // Who did not get the answer asks again.
    if (!row) return;
    if (row.ownerId !== ownerId) throw new Refusal(404, 'graph-not-in-list');
    if (row.place === 'draft') this._remove([hash]);
    else this._leaveList(ownerId, hash);
  }

  clearDrafts(ownerId: string): void {
    this._remove(this.list(ownerId, 'draft').map(({ hash }) => hash!));
  }

  /** Pages that were open when a draft was replaced may offer it for a while. */
  dropReplacedDrafts(): void {
    const hashes = this._database
      .prepare("SELECT hash FROM graphs WHERE place = 'replaced' AND creationTime < ?")
      .pluck()
      .all(Date.now() - DAYS_AFTER_REPLACING * 24 * 60 * 60 * 1000) as string[];
    this._remove(hashes);
  }

  /** Nothing of the owner's graphs stays but that their addresses were used. */
  eraseAll(ownerId: string): void {
    const hashes = this._database
      .prepare('SELECT hash FROM graphs WHERE ownerId = ?')
      .pluck()
      .all(ownerId) as string[];
    for (const hash of hashes) this._files.remove(hash);
    this._database
      .prepare("UPDATE graphs SET place = 'erased', title = '', ownerId = NULL WHERE ownerId = ?")
      .run(ownerId);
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

  private _leaveList(ownerId: string, hash: string) {
    this._database
      .prepare("UPDATE graphs SET place = 'link' WHERE hash = ? AND ownerId = ? AND place = 'list'")
      .run(hash, ownerId);
  }

  private _remove(hashes: string[]) {
    const statement = this._database.prepare('DELETE FROM graphs WHERE hash = ?');
    for (const hash of hashes) {
      statement.run(hash);
      this._files.remove(hash);
    }
  }
}

function describeGraph(row: GraphRow): SavedGraphJSON {
  return {
    title: row.title,
    thumbUrl: getThumbURL(row.hash),
    stateUrl: getStateURL(row.hash),
    hash: row.hash,
    parent_hash: row.parentHash,
    recovery_parent_hash: row.recoveryParentHash,
    access: row.place === 'link' ? 'link' : 'all',
    created: new Date(row.creationTime).toUTCString(),
    example: false,
    draft: row.place === 'draft',
  };
}
