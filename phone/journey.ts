/*
 * Gives the tests their phones and the backend behind them. A worker keeps one server, which is
 * reset before each test that needs it; `start` hands out phones that talk to it. When the test is
 * over, `start` kills them, removes their folder and fails the test for failures that no expected
 * pattern matches.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { test as base, expect } from '@playwright/test';

import { JourneyBackend } from '../e2e/journey';
import { type RunningBackend, startBackend } from '../scripts/backend';
import { type Platform, readPhoneBuild } from '../scripts/phone-build';
import { type Hardware, type Phone, startPhone } from './device/phone';

export { expect };

interface Start {
  /** Whose phone: each person has one, which keeps all when the app is started again. */
  owner?: string;
  hardware?: Partial<Hardware>;
}

interface JourneyFixtures {
  backend: JourneyBackend;
  start: (settings?: Start) => Promise<Phone>;
  /** A journey that provokes failures adds patterns for them; all others fail it. */
  expectedFailures: RegExp[];
}

export const test = base.extend<JourneyFixtures, { platform: Platform; server: RunningBackend }>({
  platform: ['android', { option: true, scope: 'worker' }],
  server: [
    async ({}, provide, { workerIndex }) => {
      // Workers run side by side, so each has a data file of its own.
      const server = await startBackend({ data: `test-results/phone-backend-${workerIndex}.json`, fresh: true });
      await provide(server);
      await server.stop();
    },
    { scope: 'worker' },
  ],
  backend: async ({ server }, provide) => {
    const backend = new JourneyBackend(server.address);
    await backend.reset();
    await provide(backend);
  },
  // The test and `start` share this one array, so patterns pushed during the test count in the
  // check after it.
  expectedFailures: ({}, provide) => provide([]),
  start: async ({ platform, backend, expectedFailures }, provide) => {
    const folder = await mkdtemp(path.join(tmpdir(), 'phone-'));
    const phones: Phone[] = [];
    await provide(async ({ owner = 'auditor', hardware } = {}) => {
      const build = readPhoneBuild(platform);
      const settings = { platform, build, hardware, backend: backend.address };
      // The folder depends on the owner alone: a second start for the same owner finds what the
      // first one saved.
      const phone = await startPhone({ ...settings, folder: path.join(folder, owner) });
      phones.push(phone);
      return phone;
    });
    for (const phone of phones) phone.kill();
    await rm(folder, { recursive: true });
    const failures = phones.flatMap((phone) => phone.failures);
    const unexpected = failures.filter((failure) => !expectedFailures.some((pattern) => pattern.test(failure)));
    // Comes last, because a failed check would skip the killing and removing above.
    expect([...new Set(unexpected)], 'failures on the phone').toEqual([]);
  },
});
