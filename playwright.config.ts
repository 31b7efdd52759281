import { defineConfig } from '@playwright/test';

import { chromiumPath, fakeCamera, quietly } from './scripts/chromium';

export default defineConfig({
  testDir: 'e2e',
  outputDir: 'test-results/journeys',
  // One build of the app for all journeys; each worker has a back end of its own (e2e/journey.ts).
  globalSetup: './scripts/web-build',
  fullyParallel: true,
  // For machines that are slow or busy.
  timeout: 180_000,
  expect: { timeout: 30_000 },
  workers: 5,
  projects: [
    // One long journey, beside the others from their beginning.
    { name: 'webkit', testMatch: 'webkit.spec.ts', workers: 1 },
    { name: 'chromium', testIgnore: 'webkit.spec.ts', workers: 4 },
  ],
  forbidOnly: Boolean(process.env.CI),
  // A strange machine may be slow at the wrong moment, or its browser crash. Which journeys needed it is told at the end.
  retries: process.env.CI ? 1 : 0,
  reporter: [['list'], ['json', { outputFile: 'test-results/journeys.json' }]],
  use: {
    actionTimeout: 60_000,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    // Where the sample sites are: their day is the phone's day.
    timezoneId: 'Asia/Jakarta',
    permissions: ['geolocation', 'camera', 'microphone'],
    geolocation: { latitude: -6.2146, longitude: 106.8183 },
    screenshot: 'only-on-failure',
    // Filming every journey would make all of them half as long again.
    trace: { mode: 'retain-on-failure', screenshots: false },
    launchOptions: { executablePath: chromiumPath(), args: [...quietly, ...fakeCamera] },
  },
});
