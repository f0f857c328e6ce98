/** The calculator's page, blank or with a saved graph, and the graphs for who asks for data. */
import { Hono } from 'hono';
import { describeUser } from './accounts';
import { type FileKind, isDraftHash, isHash } from './graph-files';
import type { OpenedGraph } from './graphs';
import { speak } from './messages';
import { calculatorPage, embeddedPage, type Page } from './page';
import { inPieces, readFile } from './pieces';
import { Refusal } from './refusal';
import {
  type Context,
  type Env,
  getPath,
  keepOutOfCaches,
  openToAnySite,
  wantsPage,
} from './requests';
import { getSignInSites } from './sign-in';
import type { Site } from './site';

export function calculatorPages(site: Site): Hono<Env> {
  const { accounts, sessions, links, graphs, getCommit } = site;

  function sendPage(context: Context, { pieces, policy }: Page) {
    context.header('content-security-policy', policy);
    context.header('content-type', 'text/html; charset=UTF-8');
    return context.body(inPieces(...pieces));
  }

  function sendCalculator(context: Context, graph?: OpenedGraph) {
    const userId = sessions.findUserId(context);
    const changedId = links.find('change-email', context.req.query('changeToken') ?? '');
    const loadData = {
      user: userId ? describeUser(accounts.get(userId)) : undefined,
      latex: graph ? undefined : context.req.query('latex'),
      emailToChange: changedId && accounts.get(changedId).email,
      signInSites: getSignInSites(),
    };
    const speaker = speak(context.get('lang'));
    return sendPage(context, calculatorPage(getCommit(), speaker, loadData, graph));
  }

  /** Until the user has told whose the earlier graphs of the account are, they are in no list. */
  function hasQuestion(context: Context): boolean {
    const userId = sessions.findUserId(context);
    return userId !== undefined && graphs.list(userId, 'aside').length > 0;
  }

  const app = new Hono<Env>();
  app.use(keepOutOfCaches);

  app.get('/', (context) =>
    hasQuestion(context)
      ? context.redirect(getPath(context, '/account/earlier-graphs'))
      : sendCalculator(context),
  );

  app.get('/:hash', async (context) => {
    const hash = tidyHash(context.req.param('hash'));
    const graph = await graphs.open(hash, sessions.findUserId(context));
    if (!graph) throw new Refusal(404, 'graph-missing');
    const { record, state } = graph;
    if (record.example) record.title = speak(context.get('lang')).say(record.title!);
    // Many put the plain link into a frame, where the whole page may not stand.
    const isFramed = /frame|object|embed/.test(context.req.header('sec-fetch-dest') ?? '');
    if (!isFramed && !wantsPage(context)) {
      openToAnySite(context);
      context.header('content-type', 'application/json');
      const start = `${JSON.stringify(record).slice(0, -1)},"state":`;
      return context.body(inPieces(start, readFile(state.path), '}'));
    }
    if (isFramed || context.req.query('embed') !== undefined) {
      openToAnySite(context);
      // Pages with such a rule show only frames that have one, too. A stricter one hides pictures of the list.
      context.header('cross-origin-embedder-policy', 'credentialless');
      return sendPage(context, embeddedPage(getCommit(), graph));
    }
    return hasQuestion(context)
      ? context.redirect(getPath(context, `/account/earlier-graphs/${record.hash}`))
      : sendCalculator(context, graph);
  });
  return app;
}

/** Links are copied with the full stop or the words behind them, and written by hand in capitals. */
const tidyHash = (text: string) => /[a-z0-9]*/.exec(text.toLowerCase())![0];

/** States and thumbnails. Any site may load those of graphs, but not those of drafts. */
export function graphFiles({ graphs, sessions }: Site, kind: FileKind, type: string): Hono<Env> {
  return new Hono<Env>().get('/:name', async (context) => {
    const hash = context.req.param('name').replace(/\.png$/, '');
    const file = isHash(hash)
      ? await graphs.findFile(kind, hash, sessions.findUserId(context))
      : undefined;
    if (!file) throw new Refusal(404, 'graph-missing');
    openToAnySite(context);
    context.header('cache-control', isDraftHash(hash) ? 'no-store' : 'public, max-age=86400');
    context.header('content-type', type);
    context.header('content-length', String(file.size));
    return context.body(inPieces(readFile(file.path)));
  });
}
