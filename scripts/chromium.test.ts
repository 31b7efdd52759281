import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { chromiumPath } from './chromium';

const folder = mkdtempSync(path.join(tmpdir(), 'browsers-'));
afterAll(() => rmSync(folder, { recursive: true }));

test("Ubuntu's Chromium, which can't open the journeys' files, gives way to another browser", () => {
  const install = (name: string, script: string) =>
    writeFileSync(path.join(folder, name), `#!/bin/sh\n${script} "$@"\n`, { mode: 0o755 });
  install('chromium-browser', 'exec /snap/bin/chromium');
  install('google-chrome', 'exec /opt/google/chrome/chrome');
  delete process.env.CHROMIUM;
  process.env.PATH = folder;
  expect(chromiumPath()).toBe(path.join(folder, 'google-chrome'));
});
