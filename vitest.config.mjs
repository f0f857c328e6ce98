import { fileURLToPath } from 'node:url';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { chromiumFlags, findChromium } from './tools/chromium.mjs';
import { iconModule } from './tools/icons.mjs';
import { textModules } from './tools/program-text.mjs';

const chromium = playwright({
  launchOptions: { executablePath: findChromium(), args: chromiumFlags },
});
const project = (groupOrder, test, more) => ({
  extends: true,
  ...more,
  test: { sequence: { groupOrder }, ...test },
});
/** Pages that are tested side by side share one clipboard and a busy machine. */
const retry = 2;

export default defineConfig({
  plugins: [textModules(), iconModule()],
  resolve: { tsconfigPaths: true },
  test: {
    reporters: ['default', './tools/closing-line.mjs'],
    projects: [
      project(0, {
        name: 'unit',
        include: ['{src,server}/**/*.test.ts'],
        exclude: ['**/*.browser.test.ts'],
        alias: { jquery: fileURLToPath(new URL('./tools/jquery-in-node.mjs', import.meta.url)) },
        isolate: false,
      }),
      project(
        1,
        {
          name: 'browser',
          retry,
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
      project(2, {
        name: 'page',
        retry,
        include: ['tests/page/**/*.test.ts'],
        globalSetup: ['tests/page/server.ts'],
        maxWorkers: 4,
        testTimeout: 20_000,
      }),
    ],
  },
});
