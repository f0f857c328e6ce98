import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { TestProject } from 'vitest/node';

declare module 'vitest' {
  interface ProvidedContext {
    site: string;
  }
}
let server: ChildProcess;
export async function setup(project: TestProject) {
  const env = { ...process.env, PORT: '0', DATA: mkdtempSync(join(tmpdir(), 'site-')) };
  server = spawn(process.execPath, [`${process.env.BUILD || 'build'}/server/main.mjs`], {
    env,
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const [line] = await once(server.stdout!, 'data');
  project.provide('site', String(line).trim());
}
export const teardown = () => void server.kill();
