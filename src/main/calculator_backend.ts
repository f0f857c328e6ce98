/** The server's calls for the graphs of the graphing calculator. */
import { getJSON, post, type Reply } from '#main/backend';
import type { Graph, SavedGraphJSON } from '#main/graph';
import { requireOptions, type SaveOptions, sendGraph, stateText } from '#main/save-request';

export interface GraphSaveOptions extends SaveOptions {
  /** Saves a recovery draft. */
  recovery?: boolean;
  lang?: string;
  /** Versions whose saving nobody has confirmed, and which this one replaces if they are there. */
  unansweredHashes?: string[];
}

export interface Feedback {
  message: string;
  /** The calculator's state as JSON text. */
  state: string;
  userAgent: string;
  'anonymous-email': string;
}

/** Done with the same record, which has become the stored version. */
export function saveGraph(graph: Graph, options: GraphSaveOptions): Reply<Graph> {
  requireOptions('saveGraph', options, ['myGraphs', 'isUpdate']);
  return sendGraph(graph, '/api/v1/calculator/save', {
    parent_hash: graph.parentHash,
    recovery_parent_hash: graph.recoveryParentHash,
    thumb_data: graph.thumbURL,
    graph_hash: graph.hash,
    my_graphs: options.myGraphs,
    is_update: options.isUpdate,
    recovery: options.recovery,
    title: graph.title,
    calc_state: stateText(graph),
    lang: options.lang,
    unanswered_hashes: options.unansweredHashes?.join(),
  });
}

export function getGraphs({ lang }: { lang: string }): Reply<{ myGraphs: SavedGraphJSON[] }> {
  return getJSON('/api/v1/calculator/my_graphs', { lang });
}

export function getRecoveryGraphs({
  lang,
}: {
  lang: string;
}): Reply<{ recoveryGraphs: SavedGraphJSON[] }> {
  return getJSON('/api/v1/calculator/recovery_graphs', { lang });
}

export function removeGraph({ hash, lang }: { hash: string; lang: string }): Reply<unknown> {
  return post('/api/v1/calculator/my_graphs/remove', { hash, lang });
}

export function emailFeedback(feedback: Feedback): Reply<unknown> {
  return post('/api/v1/calculator/email_feedback', { ...feedback });
}

export function clearRecoveryGraphsForTests(): Reply<unknown> {
  return post('/api/v1/calculator/recovery_graphs/clear');
}
