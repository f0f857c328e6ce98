/** A saved graph: its record in the page and the form in which it travels. */
import type { GraphState } from '#core/graphing-calc/json/state';
import { type PackedMessage, s } from '#core/lib/worker-i18n';
import { baseURL } from '#main/backend';
import { ObservableModel } from '#observable_model';

export interface GraphFields {
  /** Empty when untitled; the id of a message for an example. */
  title?: string;
  /** The picture itself before a save, its address afterwards. */
  thumbURL?: string;
  stateURL?: string;
  /** The identity of this version and the end of its address. */
  hash?: string;
  /** Who works on it, or has saved it. Empty while nobody is signed in. */
  ownerId?: string;
  /** The version that this one was made from. */
  parentHash?: string;
  /** A recovery draft that was opened and is not saved yet. */
  recovery?: boolean;
  /** The version or draft before this one in the present run of edits. */
  recoveryParentHash?: string;
  /** JSON text when the page made it, else the record that the server sent. */
  graphData?: string | GraphState;
  access?: string;
  created?: Date;
  example?: boolean;
  draft?: boolean;
  /** The word that opens a hidden example. */
  easterEgg?: string;
}

/** The server's form. */
export interface SavedGraphJSON {
  title?: string | null;
  thumbUrl?: string;
  stateUrl?: string;
  state?: string | GraphState;
  hash?: string;
  parent_hash?: string | null;
  recovery_parent_hash?: string | null;
  access?: string;
  /** A date text. */
  created?: string;
  example?: boolean;
  draft?: boolean;
  easterEgg?: string;
}

const fieldNames: (keyof GraphFields)[] = [
  'title',
  'thumbURL',
  'stateURL',
  'hash',
  'ownerId',
  'parentHash',
  'recovery',
  'recoveryParentHash',
  'graphData',
  'access',
  'created',
  'example',
  'draft',
  'easterEgg',
];
const monthNames = 'jan feb mar apr may jun jul aug sep oct nov dec'.split(' ');

export interface Graph extends GraphFields {}

// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the fields are set by name in the constructor.
export class Graph extends ObservableModel<GraphFields> {
  constructor(fields: GraphFields = {}) {
    super();
    for (const name of fieldNames) {
      if (Object.hasOwn(fields, name)) this.setProperty(name, fields[name]);
    }
    if (!this.access) this.setProperty('access', 'all');
    if (this.example === undefined) this.setProperty('example', false);
    if (this.draft === undefined) this.setProperty('draft', false);
  }

  static fromAjax(json: SavedGraphJSON): Graph {
    return new Graph({
      ...readVersion(json),
      graphData: json.state,
      access: json.access,
      example: Boolean(json.example),
      draft: Boolean(json.draft),
      easterEgg: json.easterEgg,
    });
  }

  static toAjax(graph: Graph): SavedGraphJSON {
    return {
      title: graph.title,
      thumbUrl: graph.thumbURL,
      stateUrl: graph.stateURL,
      state: graph.graphData,
      hash: graph.hash,
      parent_hash: graph.parentHash,
      recovery_parent_hash: graph.recoveryParentHash,
      access: graph.access,
      created: graph.created?.toString(),
    };
  }

  /** Makes a record that was sent to the server the version that is stored there. */
  static updateFromSync(graph: Graph, reply: SavedGraphJSON): void {
    graph.setProperties(readVersion(reply));
  }

  copy(): Graph {
    return new Graph(this);
  }

  /** Examples and drafts have keys of their own. */
  getCollectionKey(): string {
    if (this.example) return `example-${this.hash}`;
    return this.draft ? `draft-${this.hash}` : String(this.hash);
  }

  /** When the graph was made, seen from now. */
  displayDate(): PackedMessage {
    return describeAge(this.created, Date.now());
  }

  plainObject(): GraphFields {
    return Object.fromEntries(fieldNames.map((name) => [name, this[name]]));
  }

  /** The address of its page; a draft that is being recovered has none of its own. */
  getURL(): string {
    return getPageURL(window.location, baseURL, this.recovery ? undefined : this.hash);
  }
}

/** What a save gives a graph. */
function readVersion(json: SavedGraphJSON): GraphFields {
  return {
    title: json.title?.trim(),
    hash: json.hash,
    parentHash: json.parent_hash ?? undefined,
    recoveryParentHash: json.recovery_parent_hash ?? undefined,
    thumbURL: json.thumbUrl,
    stateURL: json.stateUrl,
    created: new Date(json.created ?? Number.NaN),
  };
}

function describeAge(created: Date | undefined, now: number): PackedMessage {
  const minutes = (now - Number(created)) / 60_000;
  const hours = minutes / 60;
  const days = hours / 24;
  const weeks = days / 7;
  const message = (name: string, count?: number) =>
    s(
      `account-shell-label-created-${name}`,
      count === undefined ? undefined : { number: Math.floor(count) },
    );
  if (weeks >= 5) {
    return s('account-shell-label-created-on-date', {
      month: s(`account-shell-label-month-${monthNames[created!.getMonth()]}`),
      day: String(created!.getDate()),
      year: String(created!.getFullYear()),
    });
  }
  if (weeks >= 2) return message('weeks-ago', weeks);
  if (days >= 7) return message('last-week');
  if (days >= 2) return message('days-ago', days);
  if (hours >= 24) return message('yesterday');
  if (hours >= 2) return message('hours-ago', hours);
  if (minutes >= 60) return message('one-hour-ago');
  if (minutes >= 2) return message('minutes-ago', minutes);
  return message(minutes >= 1 ? 'one-minute-ago' : 'seconds-ago');
}

/**
 * The page lives at the first segment of its path, such as /calculator. A page opened from a file
 * has no such place, and shows the server's.
 */
export function getPageURL(
  { protocol, origin, pathname }: Pick<Location, 'protocol' | 'origin' | 'pathname'>,
  serverAddress: string,
  hash?: string,
): string {
  if (protocol === 'file:' && serverAddress === '') return '/calculator';
  const page =
    protocol === 'file:'
      ? `${serverAddress}/calculator`
      : `${origin}/${pathname.split('/')[1] || 'calculator'}`;
  return hash ? `${page}/${hash}` : page;
}
