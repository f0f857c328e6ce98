import { execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { TestProject } from 'vitest/node';

declare module 'vitest' {
  interface ProvidedContext {
    site: string;
  }
}

export default async function setup(project: TestProject) {
  // Whoever names a build wants to test just that.
  if (!process.env.BUILD) execFileSync(process.execPath, ['tools/build.mjs'], { stdio: 'inherit' });
  const data = mkdtempSync(join(tmpdir(), 'site-'));
  const server = spawn(process.execPath, [`${process.env.BUILD || 'build'}/server/main.mjs`], {
    env: { ...process.env, PORT: '0', DATA: data },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const end = once(server, 'exit');
  const [line] = await once(server.stdout, 'data');
  project.provide('site', String(line).trim());
  return async () => {
    server.kill();
    await end;
    rmSync(data, { recursive: true });
  };
}
