/** Takes the pages' crash reports and usage events, and appends them to files, one a line. */
import { appendFileSync, existsSync, mkdirSync, renameSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { Hono } from 'hono';
import { Limit } from './limits';
import { Refusal } from './refusal';
import { type Env, getBodySize, getClientAddress } from './requests';

const MEGABYTE = 1024 * 1024;
const MAX_FILE = 50 * MEGABYTE;
/** As many as the page sends at once. */
const MAX_EVENTS = 50;

export function reports(dataFolder: string): Hono<Env> {
  const folder = join(dataFolder, 'log');
  mkdirSync(folder, { recursive: true });

  // Nobody alone can push the reports of the others out of the files.
  const bytesOfClient = new Limit(2 * MEGABYTE, 60);

  const app = new Hono<Env>();
  app.use(async (context, next) => {
    bytesOfClient.take(`${context.req.path} ${getClientAddress(context)}`, getBodySize(context));
    await next();
  });
  app.post('/crashes', async (context) => {
    const { apiKey: _secret, ...report } = parse(await context.req.text());
    append(join(folder, 'crashes.log'), [report]);
    return context.json({});
  });
  app.post('/usage', async (context) => {
    const { events } = parse(await context.req.text());
    if (!Array.isArray(events) || events.length > MAX_EVENTS) {
      throw new Refusal(400, 'request-incomplete');
    }
    append(join(folder, 'usage.log'), events);
    return context.json({});
  });
  return app;
}

function parse(text: string): Record<string, unknown> {
  try {
    return { ...JSON.parse(text) };
  } catch {
    throw new Refusal(400, 'request-incomplete');
  }
}

/** Addresses of pages may hold the token of a mailed link. */
function append(file: string, records: unknown[]) {
  const time = new Date().toISOString();
  const lines = records.map((record) => `${time} ${JSON.stringify(record)}\n`);
  // One older file is kept.
  if (existsSync(file) && statSync(file).size > MAX_FILE) renameSync(file, `${file}.old`);
  appendFileSync(file, lines.join('').replace(/(token=)[\w-]+/gi, '$1'));
}
