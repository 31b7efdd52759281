import { spawn } from 'node:child_process';
import { once } from 'node:events';
import path from 'node:path';

test('a signal ends a script together with what its programs have started', async () => {
  const code = `
    const { exitCode, runScript, start } = require('./processes');
    runScript(() => exitCode(start('sh', ['-c', 'sleep 60 & echo started; wait'], { stdio: 'inherit' })));
  `;
  const script = spawn(process.execPath, ['--import', 'tsx', '--eval', code], { cwd: path.resolve(__dirname) });
  await once(script.stdout, 'data');
  script.kill('SIGTERM');
  // The output closes only when the last program that could write to it has ended.
  const [status] = await once(script, 'close');
  expect(status).toBe(128 + 15);
});
