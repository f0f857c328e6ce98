/** How the built server starts, and what it says of settings that are written in another way. */
import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { expect, test } from 'vitest';

const program = resolve(process.env.BUILD || 'build', 'server/main.mjs');

test.for([
  ['BASE_ADDRESS', 'https://school.example/calculator'],
  ['CLIENT_ADDRESS_HEADER', 'X-Forwarded-For:'],
  ['DATA', '~/graphs'],
  ['HOST', ''],
  ['MAIL_SERVER', 'smtp.school.example:587'],
  // Without the sign "#" and what follows it, the user would be the host.
  ['MAIL_SERVER', 'smtp://ada:12#34@smtp.school.example'],
  ['PORT', '80:8080'],
  ['PORT', ''],
])('%s=%s is refused in words', ([name, value]) => {
  const env = { ...process.env, [name]: value };
  const options = { env, encoding: 'utf8', timeout: 10_000 } as const;
  const { status, stderr } = spawnSync(process.execPath, [program], options);
  expect(status).toBe(1);
  expect(stderr).toMatch(new RegExp(`^${name} must be .*\\n$`));
});

test.skipIf(process.env.BUILD)('a service may start the server from any folder', async () => {
  const data = mkdtempSync(join(tmpdir(), 'site-'));
  const env = { ...process.env, PORT: '0', DATA: data };
  const server = spawn(process.execPath, [program], { cwd: tmpdir(), env });
  const end = once(server, 'exit');
  const [address] = await once(server.stdout, 'data');
  expect((await fetch(`${String(address).trim()}/calculator`)).status).toBe(200);
  server.kill();
  await end;
  rmSync(data, { recursive: true });
});
