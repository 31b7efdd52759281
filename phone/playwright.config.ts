import { defineConfig } from '@playwright/test';

import { type Platform, platforms } from '../scripts/phone-build';

// Where the sample sites are: their day is the phone's day.
process.env.TZ = 'Asia/Jakarta';

export default defineConfig<object, { platform: Platform }>({
  testDir: '.',
  outputDir: '../test-results/phone-journeys',
  preserveOutput: 'failures-only',
  globalSetup: '../scripts/phone-build',
  projects: platforms.map((platform) => ({ name: platform, use: { platform } })),
  fullyParallel: true,
  // For machines that are slow or busy.
  timeout: 180_000,
  // Journeys in browsers run at the same time, and take longer.
  workers: 2,
  forbidOnly: Boolean(process.env.CI),
  retries: process.env.CI ? 1 : 0,
  reporter: [['list'], ['json', { outputFile: '../test-results/phones.json' }]],
});
