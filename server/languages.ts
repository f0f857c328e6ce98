/** The catalogues of the interface languages other than English, which is built into the page. */
import { readdirSync, readFileSync } from 'node:fs';
import { Hono } from 'hono';

const FOLDER = 'server/languages';

/** GET CODE.ftl answers {CODE: the catalogue's text}. */
export function languages(): Hono {
  const files = readdirSync(FOLDER).filter((name) => name.endsWith('.ftl'));
  const catalogues = new Map(
    files.map((name) => [name, { [name.slice(0, -4)]: readFileSync(`${FOLDER}/${name}`, 'utf8') }]),
  );
  return new Hono().get('/:name', (context) => {
    const catalogue = catalogues.get(context.req.param('name'));
    return catalogue ? context.json(catalogue) : context.notFound();
  });
}
