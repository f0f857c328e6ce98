import { availableParallelism } from 'node:os';
import { fileURLToPath } from 'node:url';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { chromiumFlags, findChromium, findFirefox } from './tools/chromium.mjs';
import { iconModule } from './tools/icons.mjs';
import { textModules } from './tools/program-text.mjs';

const chromium = playwright({
  launchOptions: { executablePath: findChromium(), args: chromiumFlags },
  contextOptions: { locale: 'en-US' },
});
const project = (groupOrder, test, more) => ({
  extends: true,
  ...more,
  test: { sequence: { groupOrder }, ...test },
});
/** Pages that are tested side by side share one clipboard and a busy machine. */
const retry = 2;
/** Long enough for a busy machine; what takes quadratic time takes longer. */
const testTimeout = 30_000;
/** Tests of the built site in one browser. */
const pages = (name, engine, files) => ({
  name,
  retry,
  include: [`tests/page/${files}.test.ts`],
  globalSetup: ['tests/page/server.ts'],
  provide: { engine },
  maxWorkers: Math.min(4, availableParallelism()),
  testTimeout,
  hookTimeout: testTimeout,
});

export default defineConfig({
  plugins: [textModules(), iconModule()],
  resolve: { tsconfigPaths: true },
  test: {
    reporters: ['default', './tools/closing-line.mjs'],
    // On a busy machine threads start late, and passwords take their turn.
    expect: { poll: { timeout: 10_000 } },
    projects: [
      project(0, {
        name: 'unit',
        include: ['{src,server}/**/*.test.ts'],
        exclude: ['**/*.browser.test.ts'],
        alias: { jquery: fileURLToPath(new URL('./tools/jquery-in-node.mjs', import.meta.url)) },
        isolate: false,
        testTimeout,
      }),
      project(
        1,
        {
          name: 'browser',
          retry,
          testTimeout,
          include: ['src/**/*.browser.test.{ts,tsx}'],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: chromium,
            instances: [{ browser: 'chromium' }],
          },
        },
        {
          optimizeDeps: {
            include: ['jquery', 'd3-color', 'js-md5', '@fluent/bundle', 'papaparse'],
          },
        },
      ),
      project(2, pages('page', 'chromium', '*')),
      ...(findFirefox()
        ? [project(3, pages('firefox', 'firefox', '{main-road,accounts,keyboard-focus}'))]
        : []),
    ],
  },
});
