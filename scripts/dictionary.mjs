/**
 * Writes the dictionary files of a language, src/i18n/<language>/*.ts. Run it in the repository's root:
 *
 *   node scripts/dictionary.mjs <file with given texts> [language]
 *
 * Both sources are JSON records from full key path to text: the given file, and the language's own-texts.json, which
 * holds what is not given and wins where both have a text. A key whose text is null in both stops the script.
 */
import { readFileSync, writeFileSync } from 'node:fs';

import { format } from 'prettier';

/** One record and one file each, named after the right-hand side, in the order of the dictionary's tree. */
const namespaces = {
  'auth.accountActivation': 'accountActivation',
  'auth.forgotPassword': 'forgotPassword',
  'auth.login': 'login',
  form: 'form',
  'home.home': 'home',
  'issue.issueMessage': 'issueMessage',
  'issue.issues': 'issues',
  permission: 'permission',
  'report.filter': 'reportFilter',
  'schedule.schedule': 'schedule',
  'schedule.filter': 'scheduleFilter',
  'schedule.status': 'scheduleStatus',
  'schedule.type': 'scheduleType',
  'settings.screen': 'settings',
  validation: 'validation',
  questionnaire: 'questionnaire',
  repository: 'repository',
  common: 'common',
  media: 'media',
  gallery: 'gallery',
  overview: 'overview',
  lms: 'lms',
  notification: 'notification',
  inventory: 'inventory',
  errors: 'errors',
};

const [givenFile, language = 'en'] = process.argv.slice(2);
if (!givenFile) {
  stop('Usage: node scripts/dictionary.mjs <file with given texts> [language]');
}
const folder = `src/i18n/${language}`;
const texts = Object.entries({ ...readJson(givenFile), ...readJson(`${folder}/own-texts.json`) });
const mounts = Object.keys(namespaces);

const withoutText = texts.filter(([, text]) => typeof text !== 'string').map(([path]) => path);
if (withoutText.length > 0) {
  stop(`These keys have no text. Write them in ${folder}/own-texts.json:\n${withoutText.join('\n')}`);
}
const withoutPlace = texts
  .map(([path]) => path)
  .filter((path) => !mounts.some((mount) => path.startsWith(`${mount}.`)));
if (withoutPlace.length > 0) {
  stop(`These keys belong to no namespace:\n${withoutPlace.join('\n')}`);
}

for (const mount of mounts) {
  const start = `${mount}.`;
  const own = texts.filter(([path]) => path.startsWith(start)).map(([path, text]) => [path.slice(start.length), text]);
  const record = recordName(mount);
  await write(fileName(record), `export const ${record} = ${textsAsCode(own)} as const;`);
}

const records = mounts.map(recordName);
const imports = records.map((record) => `import { ${record} } from './${fileName(record)}';`).sort(byPath);
const tree = JSON.stringify(treeOf(mounts.map((mount) => [mount, recordName(mount)])), null, 1);
await write('index', `${imports.join('\n')}\n\nexport default ${tree.replace(/: "(\w+)"/g, ': $1')};`);

function recordName(mount) {
  return namespaces[mount] + language[0].toUpperCase() + language.slice(1);
}

function fileName(record) {
  return record.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`);
}

function byPath(one, other) {
  const [a, b] = [one, other].map((line) => line.split(' from ')[1]);
  return a < b ? -1 : 1;
}

/** Without prototypes, so that "constructor" is a key like any other. */
function treeOf(entries) {
  const root = Object.create(null);
  for (const [path, leaf] of entries) {
    const keys = path.split('.');
    const last = keys.pop();
    const node = keys.reduce((parent, key) => (parent[key] ??= Object.create(null)), root);
    node[last] = leaf;
  }
  return root;
}

function textsAsCode(entries) {
  return (
    JSON.stringify(treeOf(entries), null, 1)
      // A zero-width space is part of its text, and a reader should see it.
      .replace(/\p{Cf}/gu, (sign) => `\\u${sign.charCodeAt(0).toString(16).padStart(4, '0')}`)
      // The address follows the setting of each build.
      .replaceAll('%SUPPORT_EMAIL%', '" + process.env.EXPO_PUBLIC_SUPPORT_EMAIL + "')
      .replaceAll(' + ""', '')
  );
}

/** One text a line, however long. */
async function write(name, code) {
  const source = `// Written by scripts/dictionary.mjs.\n${code}`;
  const options = { parser: 'typescript', singleQuote: true, printWidth: Infinity };
  writeFileSync(`${folder}/${name}.ts`, await format(source, options));
}

function readJson(file) {
  return JSON.parse(readFileSync(file, 'utf8'));
}

function stop(message) {
  console.error(message);
  process.exit(1);
}
