import path from 'node:path';

import { root, runScript } from './processes';
import { builtApp } from './web-build';

runScript(async () => {
  console.log(`The app for the browser is in ${path.relative(root, await builtApp())}`);
});
