/** The catalogues of the interface languages other than English, which is built into the page. */
import { readdirSync, readFileSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import { Hono } from 'hono';
import { etag } from 'hono/etag';
import { openToAnySite } from './requests';

const FOLDER = 'server/languages';

/** GET CODE.ftl answers {CODE: the catalogue's text}. Calculators in pages of other sites ask too. */
export function languages(): Hono {
  const files = readdirSync(FOLDER).filter((name) => name.endsWith('.ftl'));
  const catalogues = new Map(
    files.map((name) => {
      const answer = { [name.slice(0, -4)]: readFileSync(`${FOLDER}/${name}`, 'utf8') };
      return [name, { answer, zipped: gzipSync(JSON.stringify(answer)) }];
    }),
  );
  return new Hono().get('/:name', etag(), (context) => {
    openToAnySite(context);
    const catalogue = catalogues.get(context.req.param('name'));
    if (!catalogue) return context.notFound();
    context.header('cache-control', 'no-cache');
    context.header('vary', 'accept-encoding');
    if (!context.req.header('accept-encoding')?.includes('gzip')) {
      return context.json(catalogue.answer);
    }
    context.header('content-type', 'application/json');
    context.header('content-encoding', 'gzip');
    return context.body(new Uint8Array(catalogue.zipped));
  });
}
