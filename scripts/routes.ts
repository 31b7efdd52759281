import { readdirSync } from 'node:fs';
import path from 'node:path';

import { root } from './processes';

/** The address of every screen, read from the files that make them: src/app/(auth)/login.tsx is "/login". */
export function readRoutes(): string[] {
  const files = readdirSync(path.join(root, 'src/app'), { recursive: true, encoding: 'utf8' });
  const screens = files.filter((file) => file.endsWith('.tsx') && !/^[_+]/.test(path.basename(file)));
  const addresses = screens.map((file) => {
    const names = file.slice(0, -'.tsx'.length).split(path.sep);
    return `/${names.filter((name) => name !== 'index' && !name.startsWith('(')).join('/')}`;
  });
  return addresses.sort();
}
