/** The calculator's page, blank or with a saved graph, and the graphs for who asks for data. */
import { Hono } from 'hono';
import type { LoadData } from '#main/load_data';
import { describeUser } from './accounts';
import { type FileKind, isHash } from './graph-files';
import { speak } from './messages';
import { calculatorPage, embeddedPage, type Page } from './page';
import { Refusal } from './refusal';
import { type Context, type Env, keepOutOfCaches, openToAnySite, wantsPage } from './requests';
import type { Site } from './site';

export function calculatorPages({ accounts, sessions, graphs, getCommit }: Site): Hono<Env> {
  function sendPage(context: Context, { html, policy }: Page) {
    context.header('content-security-policy', policy);
    return context.html(html);
  }

  function sendCalculator(context: Context, loadData: Omit<LoadData, 'seed'>) {
    const userId = sessions.findUserId(context);
    const user = userId ? describeUser(accounts.get(userId)) : undefined;
    return sendPage(context, calculatorPage(getCommit(), { user, ...loadData }));
  }

  const app = new Hono<Env>();
  app.use(keepOutOfCaches);

  app.get('/', (context) => sendCalculator(context, { latex: context.req.query('latex') }));

  app.get('/:hash', async (context) => {
    const graph = await graphs.open(context.req.param('hash'), sessions.findUserId(context));
    if (!graph) throw new Refusal(404, 'graph-missing');
    if (graph.example) graph.title = speak(context.get('lang')).say(graph.title!);
    if (!wantsPage(context)) {
      openToAnySite(context);
      const { state, ...record } = graph;
      context.header('content-type', 'application/json');
      return context.body(`${JSON.stringify(record).slice(0, -1)},"state":${state}}`);
    }
    const isEmbedded = context.req.query('embed') !== undefined;
    return isEmbedded
      ? sendPage(context, embeddedPage(getCommit(), graph))
      : sendCalculator(context, { graph });
  });
  return app;
}

/** States and thumbnails. Any site may load those of graphs, but not those of drafts. */
export function graphFiles({ graphs, sessions }: Site, kind: FileKind, type: string): Hono<Env> {
  return new Hono<Env>().get('/:name', async (context) => {
    const hash = context.req.param('name').replace(/\.png$/, '');
    const content = isHash(hash)
      ? await graphs.readFile(kind, hash, sessions.findUserId(context))
      : undefined;
    if (!content) throw new Refusal(404, 'graph-missing');
    openToAnySite(context);
    const isDraft = hash.length === 20;
    context.header('cache-control', isDraft ? 'no-store' : 'public, max-age=86400');
    context.header('content-type', type);
    return context.body(new Uint8Array(content));
  });
}
