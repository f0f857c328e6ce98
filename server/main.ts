/** Starts the server and ends it cleanly. Prints its address once it listens. */
import { mkdirSync } from 'node:fs';
import type { Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { serve } from '@hono/node-server';
import { server as settings } from '../src/settings';
import { createApp } from './app';

mkdirSync(settings.data, { recursive: true });
const server = serve(
  { fetch: createApp().fetch, hostname: settings.host, port: Number(settings.port) },
  ({ port }: AddressInfo) => console.log(settings.baseAddress || `http://localhost:${port}`),
) as Server;

for (const signal of ['SIGTERM', 'SIGINT'] as const) {
  process.once(signal, () => {
    server.close();
    server.closeIdleConnections();
  });
}
