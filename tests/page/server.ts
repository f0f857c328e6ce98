import { spawn, spawnSync } from 'node:child_process';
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

/** Vitest loads this module once for each browser. */
const run = globalThis as { hasBuilt?: boolean };

export default async function setup(project: TestProject) {
  // Whoever names a build wants to test just that.
  if (!process.env.BUILD && !run.hasBuilt) {
    run.hasBuilt = true;
    if (!build()) throw new Error('Without a build there are no page tests.');
    // What fails later can be mended while we watch. The pages from before go on.
    project.onTestsRerun(() => void build());
  }
  let end = await serve(project);
  project.onTestsRerun(async () => {
    await end();
    end = await serve(project);
  });
  return () => end();
}

/** Tells whether it succeeded; the build says itself what went wrong. */
const build = () =>
  spawnSync(process.execPath, ['tools/build.mjs'], { stdio: 'inherit' }).status === 0;

async function serve(project: TestProject) {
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
