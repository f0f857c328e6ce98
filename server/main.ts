/** Starts the server and ends it cleanly. Prints its address once it listens. */
import './start-folder';
import { accessSync, chmodSync, constants, existsSync, mkdirSync, readFileSync } from 'node:fs';
import type { Server } from 'node:http';
import type { AddressInfo, Socket } from 'node:net';
import { join } from 'node:path';
import { serve } from '@hono/node-server';
import { server as settings } from '#settings';
import { createApp } from './app';
import { Damage } from './database';
import { createSite } from './site';

const MINUTE = 60 * 1000;
/** How long a restart waits for requests that are under way. */
const LONGEST_END = 5000;
/** An answer of which nobody takes a byte for that long ends. */
const LONGEST_SILENCE = 2 * 60 * 1000;

const { baseAddress, clientAddressHeader, data, host, mailSender, mailServer, port } = settings;
const isAddress = (text: string, form: RegExp) => form.test(text) && URL.canParse(text);
if (baseAddress && !isAddress(baseAddress, /^https?:\/\/[^\s/?#@]+\/?$/)) {
  end(
    `BASE_ADDRESS must be an address with http:// or https:// and no path, but is "${baseAddress}".`,
  );
}
const wrongHost = `HOST must be an address of this computer, or 0.0.0.0 for all, but is "${host}".`;
// An empty one would open the server to the network.
if (!host) end(wrongHost);
if (!/^\d+$/.test(port) || Number(port) > 65535) {
  end(`PORT must be a number up to 65535, but is "${port}".`);
}
if (!/^[\w-]*$/.test(clientAddressHeader)) {
  end(`CLIENT_ADDRESS_HEADER must be the name of a header, but is "${clientAddressHeader}".`);
}
// An @ behind the host was that of a password which another sign has cut short.
if (mailServer && !isAddress(mailServer, /^smtps?:\/\/[^/?#]+([/?#][^@]*)?$/i)) {
  end(
    'MAIL_SERVER must be an address such as smtps://user:password@host, with %2F, %3F and %23 for /, ? and # in the password.',
  );
}
if (mailServer && !/@(?!lumaro\.example)/.test(mailSender)) {
  console.error(
    `Hardly any mail server takes mail from "${mailSender}": set MAIL_SENDER to an address that yours lets you use.`,
  );
}
// Who has a folder of such a name from before keeps it.
if (/^[~$"']/.test(data) && !existsSync(data)) {
  end(`DATA must be the path alone, but is ${data}: only a shell reads ~, $ and quotes.`);
}
let address = baseAddress.replace(/\/$/, '');

try {
  mkdirSync(data, { recursive: true });
  // What came back from a backup may belong to somebody else.
  for (const name of ['', 'site.sqlite', 'states', 'thumbnails']) {
    const path = join(data, name);
    if (existsSync(path)) accessSync(path, constants.W_OK);
  }
} catch (error) {
  end(`DATA must be a folder that the server can write to: ${(error as Error).message}`);
}
try {
  chmodSync(data, 0o700);
} catch (error) {
  console.error(`Others on this computer may read the data: ${(error as Error).message}`);
}
const site = createSite({
  data,
  getAddress: () => address,
  getCommit: () => readFileSync(`${process.env.BUILD || 'build'}/commit`, 'utf8'),
});
site.cleanUp();
setInterval(site.cleanUp, 60 * MINUTE).unref();
copyDatabase();

const server = serve(
  { fetch: createApp(site).fetch, hostname: host, port: Number(port) },
  (place: AddressInfo) => {
    address ||= `http://localhost:${place.port}`;
    console.log(address);
  },
) as Server;
server.setTimeout(LONGEST_SILENCE, (socket: Socket) => {
  // Others wait for us: where a school signs up, the last passwords take minutes.
  if (socket.writableLength > 0) socket.destroy();
});
server.on('error', ({ code, message }: NodeJS.ErrnoException) => {
  if (code === 'EADDRINUSE') {
    end(`Port ${port} is in use: end the program that has it, or set PORT to another one.`);
  }
  if (code === 'EADDRNOTAVAIL' || message.includes('getaddrinfo')) {
    end(wrongHost);
  }
  end(`The server cannot start: ${message}`);
});

process.on('exit', site.close);
for (const signal of ['SIGTERM', 'SIGINT'] as const) {
  process.once(signal, () => {
    server.close();
    server.closeIdleConnections();
    setTimeout(() => process.exit(), LONGEST_END).unref();
  });
}

async function copyDatabase() {
  try {
    await site.copyDatabase();
  } catch (error) {
    // The next start would lose all that is saved until then.
    if (error instanceof Damage) end(error.message);
    console.error('The database was not copied:', error);
  }
  // Not before: a slow disk takes minutes.
  setTimeout(copyDatabase, 5 * MINUTE).unref();
}

function end(reason: string): never {
  console.error(reason);
  process.exit(1);
}
