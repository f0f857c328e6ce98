/** What the page asks of the server about graphs. */
import { randomInt } from 'node:crypto';
import { Hono } from 'hono';
import { MAX_TITLE_LENGTH } from '#main/graph-addresses';
import { server, site as settings } from '#settings';
import { readEmail } from './accounts';
import { Arrivals } from './arrivals';
import { type Database, isJsonObject } from './database';
import { isDraftHash, isHash } from './graph-files';
import { Limit } from './limits';
import { speak } from './messages';
import { Refusal } from './refusal';
import {
  type Context,
  type Env,
  type Fields,
  getBodySize,
  getClientAddress,
  keepOutOfCaches,
  readFields,
  refuseAllButPages,
} from './requests';
import type { Site } from './site';
import { Turns } from './turns';

const MEGABYTE = 1024 * 1024;
const PNG_SIGNATURE = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);

/** One transparent point, for a page that could not draw its graph. */
const BLANK_PICTURE =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAQAAAC1HAwCAAAAC0lEQVR42mNgYAAAAAMAASsJTYQAAAAASUVORK5CYII=';
const PICTURE_START = 'data:image/png;base64,';

export function graphCalls(site: Site): Hono<Env> {
  const { graphs, sessions } = site;
  // A whole school may share one network address.
  const feedbackOfUser = new Limit(10, 60);
  const feedbackOfVisitors = new Limit(200, 60);
  // Of a user, wherever they are. Visitors are counted by their network address.
  const savesOfSender = new Limit(5000, 60);
  const bytesOfSender = [new Limit(60 * MEGABYTE, 1), new Limit(300 * MEGABYTE, 60)];
  // A class may save at once.
  const arrivals = new Arrivals(400 * MEGABYTE);
  // Lists can be long, and everybody waits while one is made.
  const listing = new Turns(1);

  /** Counts what comes before it is read. */
  function readGraphFields(context: Context, userId: string | undefined): Promise<Fields> {
    const sender = userId ?? getClientAddress(context);
    savesOfSender.take(sender);
    for (const limit of bytesOfSender) limit.take(sender, getBodySize(context));
    return arrivals.read(context);
  }

  /** Anybody can make accounts: without a confirmed address they get no more room and mails than visitors. */
  const isConfirmed = (userId: string | undefined): userId is string =>
    Boolean(userId && site.accounts.get(userId).isVerified);

  function refuseVisitorsWithoutRoom(userId: string | undefined) {
    if (isConfirmed(userId) || site.hasRoom()) return;
    throw new Refusal(503, userId ? 'no-room-unconfirmed' : 'no-room');
  }

  const app = new Hono<Env>();
  app.use(keepOutOfCaches);

  // Any site may post here, with the cookies of who follows its link: the graph belongs to nobody.
  app.post('/cross_origin_save', async (context) => {
    const field = await readGraphFields(context, undefined);
    refuseVisitorsWithoutRoom(undefined);
    const hash = drawHash();
    await graphs.save({
      hash,
      place: 'link',
      title: '',
      replacedHashes: [],
      ...readContent(site.database, field),
    });
    return context.redirect(`/calculator/${hash}`, 303);
  });

  app.post('*', refuseAllButPages);

  app.post('/save', async (context) => {
    // Asked before the graph has arrived: the user may log out meanwhile.
    const userId = sessions.findPageUserId(context);
    const getPassword = () => userId && site.accounts.get(userId).password;
    const password = getPassword();
    const field = await readGraphFields(context, userId);
    // A new password ends what strangers have begun.
    if (getPassword() !== password) throw new Refusal(401, 'not-signed-in');
    const isListed = field('my_graphs') === 'true';
    const isDraft = field('recovery') === 'true';
    const hash = field('graph_hash');
    if (!isHash(hash) || isDraftHash(hash) !== isDraft) {
      throw new Refusal(400, 'request-incomplete');
    }
    if ((isListed || isDraft) && !userId) throw new Refusal(401, 'not-signed-in');
    refuseVisitorsWithoutRoom(userId);
    const graph = await graphs.save({
      hash,
      ownerId: userId,
      place: isListed ? 'list' : isDraft ? 'draft' : 'link',
      title: readTitle(field('title')),
      parentHash: readHash(field('parent_hash')),
      recoveryParentHash: readHash(field('recovery_parent_hash')),
      replacedHashes: [
        ...(field('is_update') === 'true' ? [field('parent_hash')] : []),
        // Far more than a page ever has.
        ...field('unanswered_hashes').split(',', 100),
      ].flatMap((text) => readHash(text) ?? []),
      ...readContent(site.database, field),
    });
    return context.json(graph);
  });

  for (const [path, name, place] of [
    ['/my_graphs', 'myGraphs', 'list'],
    ['/recovery_graphs', 'recoveryGraphs', 'draft'],
  ] as const) {
    app.get(path, (context) => {
      const userId = sessions.requireUserId(context);
      return listing.take(userId, () => context.json({ [name]: graphs.list(userId, place) }));
    });
  }

  app.post('/my_graphs/remove', async (context) => {
    const field = await readFields(context);
    const userId = sessions.requireUserId(context);
    await graphs.remove(userId, field('hash'));
    return context.json({});
  });

  app.post('/recovery_graphs/clear', async (context) => {
    await graphs.clearDrafts(sessions.requireUserId(context));
    return context.json({});
  });

  app.post('/email_feedback', async (context) => {
    const userId = sessions.findPageUserId(context);
    const field = await readGraphFields(context, userId);
    const { say } = speak(context.get('lang'));
    if (field('message').trim() === '')
      throw new Refusal(400, 'account-shell-error-feedback-empty');
    const given = field('anonymous-email') && readEmail(field('anonymous-email'));
    // The disk keeps it then.
    if (!server.mailServer) refuseVisitorsWithoutRoom(userId);
    if (isConfirmed(userId)) feedbackOfUser.take(userId);
    else feedbackOfVisitors.take(getClientAddress(context));
    await site.send({
      to: settings.supportMail,
      replyTo: (userId && site.accounts.get(userId).email) || given,
      subject: say('mail-feedback-subject'),
      text: `${field('message')}\n\n${field('userAgent')}`,
      attachment: { name: 'graph.json', text: field('state') },
    });
    return context.json({});
  });

  return app;
}

function readTitle(text: string): string {
  const title = text.trim();
  if (title.length > MAX_TITLE_LENGTH) throw new Refusal(400, 'title-too-long');
  return title;
}

function readHash(text: string): string | undefined {
  if (text !== '' && !isHash(text)) throw new Refusal(400, 'request-incomplete');
  return text || undefined;
}

function readContent(database: Database, field: Fields): { state: string; thumbnail: Buffer } {
  const state = field('calc_state');
  const picture = field('thumb_data') || PICTURE_START + BLANK_PICTURE;
  const thumbnail = Buffer.from(picture.slice(PICTURE_START.length), 'base64');
  const isPicture =
    picture.startsWith(PICTURE_START) && thumbnail.subarray(0, 8).equals(PNG_SIGNATURE);
  if (!isPicture || !isJsonObject(database, state)) throw new Refusal(400, 'request-incomplete');
  return { state, thumbnail };
}

function drawHash(): string {
  return Array.from({ length: 10 }, () => randomInt(36).toString(36)).join('');
}
