/** What the save calls of all products have in common. */
import $ from 'jquery';
import { type Fields, post, type Reply } from '#main/backend';
import { Graph, type SavedGraphJSON } from '#main/graph';

export interface SaveOptions {
  /** Puts the graph into the user's list. */
  myGraphs: boolean;
  /** Takes the graph's parent out of that list. */
  isUpdate: boolean;
}

/** A forgotten option must not save a graph in the wrong place. */
export function requireOptions<T extends object>(
  operation: string,
  options: T,
  names: (string & keyof T)[],
): void {
  const missing = names.find((name) => !Object.hasOwn(options, name));
  if (missing) throw new Error(`Argument Error: ${operation} options must specify ${missing}`);
}

export function sendGraph(graph: Graph, path: string, fields: Fields): Reply<Graph> {
  return post<SavedGraphJSON>(path, fields).then((reply) => {
    // An answer that names no version, such as a page from somewhere between, is no proof of a save.
    if (!reply?.hash) return $.Deferred().reject({ status: 200 });
    Graph.updateFromSync(graph, reply);
    return graph;
  }) as Reply<Graph>;
}

export function stateText({ graphData }: Graph): string | undefined {
  return typeof graphData === 'object' ? JSON.stringify(graphData) : graphData;
}
