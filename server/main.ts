/** Starts the server and ends it cleanly. Prints its address once it listens. */
import { accessSync, chmodSync, constants, mkdirSync, readFileSync } from 'node:fs';
import type { Server } from 'node:http';
import type { AddressInfo, Socket } from 'node:net';
import { serve } from '@hono/node-server';
import { server as settings } from '#settings';
import { createApp } from './app';
import { createSite } from './site';

const MINUTE = 60 * 1000;
/** How long a restart waits for requests that are under way. */
const LONGEST_END = 5000;
/** An answer of which nobody takes a byte for that long ends. */
const LONGEST_SILENCE = 2 * 60 * 1000;

const { baseAddress, mailServer, port } = settings;
if (baseAddress && !(/^https?:\/\//.test(baseAddress) && URL.canParse(baseAddress))) {
  end(`BASE_ADDRESS must be an address with http:// or https://, but is "${baseAddress}".`);
}
if (!/^\d*$/.test(port) || Number(port) > 65535) {
  end(`PORT must be a number up to 65535, but is "${port}".`);
}
if (mailServer && !URL.canParse(mailServer)) {
  end('MAIL_SERVER must be an address such as smtps://user:password@host.');
}
let address = baseAddress.replace(/\/$/, '');

try {
  mkdirSync(settings.data, { recursive: true });
  accessSync(settings.data, constants.W_OK);
} catch (error) {
  end(`DATA must be a folder that the server can write to: ${(error as Error).message}`);
}
try {
  chmodSync(settings.data, 0o700);
} catch (error) {
  console.error('Others on this computer may be able to read the data:', error);
}
const site = createSite({
  data: settings.data,
  getAddress: () => address,
  getCommit: () => readFileSync(`${process.env.BUILD || 'build'}/commit`, 'utf8'),
});
site.cleanUp();
setInterval(site.cleanUp, 60 * MINUTE).unref();
copyDatabase();
setInterval(copyDatabase, 5 * MINUTE).unref();

const server = serve(
  { fetch: createApp(site).fetch, hostname: settings.host, port: Number(port) },
  (place: AddressInfo) => {
    address ||= `http://localhost:${place.port}`;
    console.log(address);
  },
) as Server;
server.setTimeout(LONGEST_SILENCE, (socket: Socket) => {
  // Others wait for us: where a school signs up, the last passwords take minutes.
  if (socket.writableLength > 0) socket.destroy();
});
server.on('error', (error: NodeJS.ErrnoException) => {
  if (error.code !== 'EADDRINUSE') end(`The server cannot start: ${error.message}`);
  end(`Port ${port} is in use: end the program that has it, or set PORT to another one.`);
});

process.on('exit', site.close);
for (const signal of ['SIGTERM', 'SIGINT'] as const) {
  process.once(signal, () => {
    server.close();
    server.closeIdleConnections();
    setTimeout(() => process.exit(), LONGEST_END).unref();
  });
}

function copyDatabase() {
  site.copyDatabase().catch((error) => console.error('The database was not copied:', error));
}

function end(reason: string): never {
  console.error(reason);
  process.exit(1);
}
