/** Starts the server and ends it cleanly. Prints its address once it listens. */
import { mkdirSync, readFileSync } from 'node:fs';
import type { Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { serve } from '@hono/node-server';
import { server as settings } from '#settings';
import { createApp } from './app';
import { createSite } from './site';

const HOUR = 60 * 60 * 1000;
/** How long a restart waits for requests that are under way. */
const LONGEST_END = 5000;
/** After that long without a byte taken or sent, a connection ends. */
const LONGEST_SILENCE = 2 * 60 * 1000;

if (settings.baseAddress && !/^https?:\/\/[^/]/.test(settings.baseAddress)) {
  end(`BASE_ADDRESS must begin with http:// or https://, but is "${settings.baseAddress}".`);
}
let address = settings.baseAddress.replace(/\/$/, '');

mkdirSync(settings.data, { recursive: true });
const site = createSite({
  data: settings.data,
  getAddress: () => address,
  getCommit: () => readFileSync(`${process.env.BUILD || 'build'}/commit`, 'utf8'),
});
site.cleanUp();
setInterval(site.cleanUp, HOUR).unref();

const server = serve(
  { fetch: createApp(site).fetch, hostname: settings.host, port: Number(settings.port) },
  ({ port }: AddressInfo) => {
    address ||= `http://localhost:${port}`;
    console.log(address);
  },
) as Server;
server.setTimeout(LONGEST_SILENCE);
server.on('error', (error: NodeJS.ErrnoException) => {
  if (error.code !== 'EADDRINUSE') throw error;
  end(`Port ${settings.port} is in use: end the program that has it, or set PORT to another one.`);
});

for (const signal of ['SIGTERM', 'SIGINT'] as const) {
  process.once(signal, () => {
    server.close();
    server.closeIdleConnections();
    setTimeout(() => process.exit(), LONGEST_END).unref();
  });
}

function end(reason: string): never {
  console.error(reason);
  process.exit(1);
}
