// Writes down what Hermes, the phones' engine, has: node --import tsx scripts/hermes-names.ts PredefinedStrings.def
// The file lies in Hermes's source, in include/hermes/VM, under the tag in node_modules/react-native/sdks/.hermesv1version.

import { readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { version } from 'hermes-compiler/package.json';

import { root } from './processes';

const source = readFileSync(process.argv[2] ?? '', 'utf8');
const found = [...source.matchAll(/(?:STR|SYM)\([^,]+,\s*"([A-Za-z$_][\w$]*)"/g)].map(([, name]) => name);
const names = [...new Set(found)].sort().join(' ');
writeFileSync(path.join(root, 'phone/native/hermes.json'), `${JSON.stringify({ version, names }, null, 2)}\n`);
