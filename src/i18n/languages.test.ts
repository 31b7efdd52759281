import { existsSync } from 'node:fs';
import { join } from 'node:path';

import { type Texts } from './accessor';
import { baseLocale, loadedLocales, loadLocaleAsync, type Locale, locales } from './locales';

/** Screens tell the members of each group apart by their wording. */
const toldApart = [
  ['common.notStarted', 'common.in-progress', 'common.overdue', 'common.completed'],
  ['common.help', 'common.home', 'common.overview', 'settings.screen.settings'],
  [
    'home.home.newHome.learn',
    'home.home.newHome.fileRepo',
    'home.home.newHome.gallery',
    'home.home.newHome.inventory',
    'common.schedules',
    'common.issues',
    'common.reports',
  ],
  ['common.delete', 'common.change'],
];

function byPath(texts: Texts, start = ''): [path: string, text: string][] {
  return Object.entries(texts).flatMap(([key, content]): [string, string][] =>
    typeof content === 'string' ? [[start + key, content]] : byPath(content, `${start}${key}.`),
  );
}

async function read(code: Locale): Promise<Record<string, string>> {
  await loadLocaleAsync(code);
  return Object.fromEntries(byPath(loadedLocales[code]!));
}

/** The placeholders of each text, and which ones have no words at all. */
function frames(texts: Record<string, string>): Record<string, string[]> {
  const found = Object.entries(texts).map(([path, text]): [string, string[]] => [
    path,
    text.trim() ? (text.match(/{.*?}/g) ?? []).sort() : ['no words'],
  ]);
  return Object.fromEntries(found.filter(([, frame]) => frame.length > 0));
}

// That no key is missing is checked by the compiler.
const languages = locales.filter((code) => existsSync(join(__dirname, code, 'index.ts')));
const translations = languages.filter((code) => code !== baseLocale);

test.each(translations)('%s has the placeholders of English, and words wherever English has them', async (code) => {
  expect(frames(await read(code))).toEqual(frames(await read(baseLocale)));
});

test.each(languages)('%s has different words for what screens tell apart by them', async (code) => {
  const texts = await read(code);
  const words = toldApart.map((group) => group.map((path) => texts[path]));
  expect(words).toEqual(words.map((group) => [...new Set(group)]));
});
