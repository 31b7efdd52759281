/*
 * Checks that resolveSingly looks through an entry to the file that makes a name, and throws as
 * soon as the entry does more than name files. The entries are written to a temporary folder, and
 * a small resolveRequest does the bundler's part.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { resolveSingly } from './single-imports';

const folder = mkdtempSync(path.join(tmpdir(), 'imports-'));
afterAll(() => rmSync(folder, { recursive: true }));

/** The file behind `entry?Sheet`, when that entry has this text. */
function findSheet(entry: string, place: string, text: string) {
  // Files are read once.
  const file = path.join(mkdtempSync(path.join(folder, 'entry-')), place);
  mkdirSync(path.dirname(file), { recursive: true });
  writeFileSync(file, text);
  writeFileSync(path.join(path.dirname(file), 'sheet.js'), 'export const Sheet = 1;');
  // Whatever isn't the entry itself leads to sheet.js, however the entry spells it: "./sheet" and
  // "./sheet.js" both do.
  const resolveRequest = (_: object, name: string) => ({
    filePath: name === entry ? file : path.join(path.dirname(file), 'sheet.js'),
  });
  return path.basename(resolveSingly({ originModulePath: file, resolveRequest }, `${entry}?Sheet`, 'web')!.filePath);
}

const compiled = 'node_modules/expo-router/build/index.js';
/**
 * This has to stay on one line in just this form, because compiled files are read by patterns and
 * not parsed; `sheet_1` is then looked up among the `require` lines.
 */
const define = 'Object.defineProperty(exports, "Sheet", { get: function () { return sheet_1.Sheet; } });';

test.each([
  ['tamagui', 'index.js', "export { Sheet } from './sheet.js';", 'register();'],
  ['tamagui', 'index.js', "export * from './sheet.js';", "import './register.js';"],
  ['expo-router', compiled, `"use strict";\nconst sheet_1 = require("./sheet");\n${define}`, 'require("./register");'],
])('an entry of %s is skipped only while it names files and no more', (entry, place, naming, more) => {
  expect(findSheet(entry, place, naming)).toBe('sheet.js');
  // The error quotes the statement that isn't known, so its text is found in the message.
  expect(() => findSheet(entry, place, `${naming}\n${more}`)).toThrow(more);
});
