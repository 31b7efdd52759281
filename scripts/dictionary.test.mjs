import { execFileSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';

const script = resolve('scripts/dictionary.mjs');
let root;

beforeEach(() => {
  root = mkdtempSync(join(tmpdir(), 'dictionary-'));
  mkdirSync(join(root, 'src/i18n/es'), { recursive: true });
});

afterEach(() => rmSync(root, { recursive: true }));

function writeDictionary(given, own) {
  writeFileSync(join(root, 'given.json'), JSON.stringify(given));
  writeFileSync(join(root, 'src/i18n/es/own-texts.json'), JSON.stringify(own));
  execFileSync('node', [script, 'given.json', 'es'], { cwd: root, stdio: 'pipe' });
}

const written = (file) => readFileSync(join(root, 'src/i18n/es', file), 'utf8');

test('texts keep their signs and their order, one a line', () => {
  writeDictionary(
    {
      'common.zone': ' two  blanks ',
      'common.in-progress': null,
      'common.constructor.name': 'a\u200bb\n"c" \\ it\'s',
      'common.API': 'Mail %SUPPORT_EMAIL% now',
      'auth.login.apply': '{name: string}',
    },
    { 'common.in-progress': 'Own', 'common.added': '' },
  );

  expect(written('common-es.ts')).toBe(`// Written by scripts/dictionary.mjs.
export const commonEs = {
  zone: ' two  blanks ',
  'in-progress': 'Own',
  constructor: {
    name: 'a\\u200bb\\n"c" \\\\ it\\'s',
  },
  API: 'Mail ' + process.env.EXPO_PUBLIC_SUPPORT_EMAIL + ' now',
  added: '',
} as const;
`);
  expect(written('login-es.ts')).toContain("apply: '{name: string}'");
  expect(written('index.ts')).toMatch(/auth: \{\n.*\n.*\n {4}login: loginEs,/);
});

test.each([
  ['a key without a text', { 'common.ok': null }, 'common.ok'],
  ['a key outside every namespace', { 'commons.ok': 'OK' }, 'commons.ok'],
])('%s stops it before anything is written', (_case, given, key) => {
  expect(() => writeDictionary(given, {})).toThrow(key);
  expect(() => written('common-es.ts')).toThrow('ENOENT');
});
