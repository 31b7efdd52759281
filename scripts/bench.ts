import { readdirSync } from 'node:fs';
import path from 'node:path';

import { exitCode, root, runScript, start } from './processes';

/** Runs each bench/*.bench.ts, one after the other so that none disturbs another's figures. */
runScript(async () => {
  const patterns = process.argv.slice(2);
  const files = readdirSync(path.join(root, 'bench')).filter(
    (file) => file.endsWith('.bench.ts') && (!patterns.length || patterns.some((part) => file.includes(part))),
  );
  for (const file of files) {
    const bench = start(process.execPath, ['--import', 'tsx', `bench/${file}`], {
      stdio: ['ignore', 'inherit', 'inherit'],
    });
    if ((await exitCode(bench)) !== 0) return 1;
  }
});
