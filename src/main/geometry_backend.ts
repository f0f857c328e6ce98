/** The server's calls for the constructions of the geometry tool, which has no recovery drafts. */
import { getJSON, post, type Reply } from '#main/backend';
import type { Graph, SavedGraphJSON } from '#main/graph';
import { requireOptions, sendGraph, stateText } from '#main/save-request';

export interface ConstructionSaveOptions {
  /** Puts the construction into the user's list. */
  myConstructions: boolean;
  /** Takes its parent out of that list. */
  isUpdate: boolean;
}

/** Done with the same record, which has become the stored version. */
export function saveConstruction(graph: Graph, options: ConstructionSaveOptions): Reply<Graph> {
  requireOptions('saveConstruction', options, ['myConstructions', 'isUpdate']);
  return sendGraph(graph, '/api/v1/geometry/save', {
    state: stateText(graph),
    parent_hash: graph.parentHash,
    thumb_data: graph.thumbURL,
    hash: graph.hash,
    my_constructions: options.myConstructions,
    is_update: options.isUpdate,
    title: graph.title,
  });
}

export function getConstructions(): Reply<{ myConstructions: SavedGraphJSON[] }> {
  return getJSON('/api/v1/geometry/my_constructions');
}

export function removeConstruction({ hash }: Pick<Graph, 'hash'>): Reply<unknown> {
  return post('/api/v1/geometry/my_constructions/remove', { hash });
}
