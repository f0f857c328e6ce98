/** The server's calls for the graphs of the 3D calculator, which has no recovery drafts. */
import { getJSON, post, type Reply } from '#main/backend';
import type { Graph, SavedGraphJSON } from '#main/graph';
import { requireOptions, type SaveOptions, sendGraph, stateText } from '#main/save-request';

/** Done with the same record, which has become the stored version. */
export function saveGraph(graph: Graph, options: SaveOptions): Reply<Graph> {
  requireOptions('saveGraph', options, ['myGraphs', 'isUpdate']);
  return sendGraph(graph, '/api/v1/calculator_3d/save', {
    parent_hash: graph.parentHash,
    thumb_data: graph.thumbURL,
    graph_hash: graph.hash,
    my_graphs: options.myGraphs,
    is_update: options.isUpdate,
    title: graph.title,
    state: stateText(graph),
  });
}

export function getGraphs(): Reply<{ myGraphs: SavedGraphJSON[] }> {
  return getJSON('/api/v1/calculator_3d/my_graphs');
}

export function removeGraph({ hash }: Pick<Graph, 'hash'>): Reply<unknown> {
  return post('/api/v1/calculator_3d/my_graphs/remove', { hash });
}
