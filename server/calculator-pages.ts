/** The calculator's page, blank or with a saved graph, and the graphs for who asks for data. */
import { Hono } from 'hono';
import { describeUser } from './accounts';
import { type FileKind, isHash } from './graph-files';
import type { OpenedGraph } from './graphs';
import { speak } from './messages';
import { calculatorPage, embeddedPage, type Page } from './page';
import { inPieces, readFile } from './pieces';
import { Refusal } from './refusal';
import { type Context, type Env, keepOutOfCaches, openToAnySite, wantsPage } from './requests';
import type { Site } from './site';

export function calculatorPages({ accounts, sessions, graphs, getCommit }: Site): Hono<Env> {
  function sendPage(context: Context, { pieces, policy }: Page) {
    context.header('content-security-policy', policy);
    context.header('content-type', 'text/html; charset=UTF-8');
    return context.body(inPieces(...pieces));
  }

  function sendCalculator(context: Context, latex?: string, graph?: OpenedGraph) {
    const userId = sessions.findUserId(context);
    const user = userId ? describeUser(accounts.get(userId)) : undefined;
    return sendPage(context, calculatorPage(getCommit(), { user, latex }, graph));
  }

  const app = new Hono<Env>();
  app.use(keepOutOfCaches);

  app.get('/', (context) => sendCalculator(context, context.req.query('latex')));

  app.get('/:hash', async (context) => {
    const graph = await graphs.open(context.req.param('hash'), sessions.findUserId(context));
    if (!graph) throw new Refusal(404, 'graph-missing');
    const { record, state } = graph;
    if (record.example) record.title = speak(context.get('lang')).say(record.title!);
    if (!wantsPage(context)) {
      openToAnySite(context);
      context.header('content-type', 'application/json');
      const start = `${JSON.stringify(record).slice(0, -1)},"state":`;
      return context.body(inPieces(start, readFile(state.path), '}'));
    }
    const isEmbedded = context.req.query('embed') !== undefined;
    return isEmbedded
      ? sendPage(context, embeddedPage(getCommit(), graph))
      : sendCalculator(context, undefined, graph);
  });
  return app;
}

/** States and thumbnails. Any site may load those of graphs, but not those of drafts. */
export function graphFiles({ graphs, sessions }: Site, kind: FileKind, type: string): Hono<Env> {
  return new Hono<Env>().get('/:name', async (context) => {
    const hash = context.req.param('name').replace(/\.png$/, '');
    const file = isHash(hash)
      ? await graphs.findFile(kind, hash, sessions.findUserId(context))
      : undefined;
    if (!file) throw new Refusal(404, 'graph-missing');
    openToAnySite(context);
    const isDraft = hash.length === 20;
    context.header('cache-control', isDraft ? 'no-store' : 'public, max-age=86400');
    context.header('content-type', type);
    context.header('content-length', String(file.size));
    return context.body(inPieces(readFile(file.path)));
  });
}
