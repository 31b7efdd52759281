import { createAccessor, textForCode } from './accessor';
import english from './en';
import { type Translations } from './locales';

const LL: Translations = createAccessor(english);

/** A key computed at run time, as a screen reads it for a code of the server. */
function read(...path: string[]): string {
  let node: unknown = LL;
  for (const key of path) {
    node = (node as Record<string, unknown>)[key];
  }
  return (node as () => string)();
}

test.each([
  ['a code as the key', LL.schedule.status['not-started'](), 'Not Started'],
  ['a key named like a property of functions', LL.questionnaire.summary.name(), 'Name'],
  ['a key named like a method of functions', LL.common.apply(), 'Apply'],
  ['keys that differ only in case', LL.gallery.Questions() + LL.gallery.questions(), 'on QuestionsQuestions'],
  [
    'a line break',
    LL.notification.emptyNotificationDesc(),
    'No new notifications to show. Your list\nis fully up to date!',
  ],
  ['an empty text', LL.repository.moveToFolderModal.description(), ''],
  [
    'a blank after the type colon',
    LL.repository.newFolderModal.success({ fileName: 'Plans' }),
    'Plans successfully created!',
  ],
  [
    'a placeholder without a type',
    LL.inventory.review.attachmentErrorDetails.someAttachmentsHaveIssues({ count: 0 }),
    '0 attachment(s) have issues and may not upload properly.',
  ],
  [
    'trimmed values between literal blanks',
    LL.issue.issueMessage.status.update({ prevStatus: '  Open ', currentStatus: 'In Review' }),
    'Changed issue status from Open  to In Review',
  ],
  ['a value that is null', LL.repository.starModal.add.description({ kind: null }), 'Star this ?'],
  [
    'a value that looks like a placeholder',
    LL.repository.renameModal.success({ oldName: '{newName}', newName: '$&' }),
    '{newName} successfully renamed to $&!',
  ],
  ['no values at all', read('repository', 'starModal', 'add', 'title'), 'Star '],
  ['a namespace called as a text', read('schedule', 'status'), ''],
  ['a key below a text', read('common', 'ok', 'title'), ''],
  ['keys below a missing key', read('schedule', 'status', 'paused', 'title', 'short'), ''],
])('%s', (_case, text, expected) => {
  expect(text).toBe(expected);
});

test.each([
  'constructor',
  'toString',
  '__proto__',
  'prototype',
  'hasOwnProperty',
  'length',
  'name',
  'call',
  'caller',
  '',
])('a key that the dictionary lacks gives an empty text: "%s"', (key) => {
  expect(read('schedule', 'status', key)).toBe('');
  expect(read(key)).toBe('');
});

test.each([
  ['in-progress', 'In Progress'],
  ['constructor', ''],
  ['then', ''],
  [undefined, ''],
  [null, ''],
])('the text for the server code %s is "%s"', (code, expected) => {
  expect(textForCode(LL.common, code)).toBe(expected);
});

test('a text for a server code takes values', () => {
  expect(textForCode(LL.schedule.schedule.errors, 'sectionReportDataMissing', { sectionIdx: 3 })).toBe(
    'Failed to download data for section 3. Please try again',
  );
});

test('an accessor reads its own dictionary, and an async function can return it', async () => {
  const spanish = createAccessor({ common: { ok: 'Aceptar' } });
  const handedOn = await Promise.resolve(spanish.common);
  expect([handedOn.ok(), LL.common.ok()]).toEqual(['Aceptar', 'OK']);
});

test('misspelt keys and wrong values do not compile', () => {
  // @ts-expect-error: the key is "ok"
  expect(LL.common.okay()).toBe('');
  // @ts-expect-error: the placeholder is "kind"
  expect(LL.repository.starModal.add.title({ sort: 'file' })).toBe('Star ');
  // @ts-expect-error: a value is missing
  expect(LL.issue.issueMessage.status.update({ prevStatus: 'Open' })).toBe('Changed issue status from Open  to ');
  // @ts-expect-error: the text has no placeholder
  expect(LL.common.ok({ kind: 'file' })).toBe('OK');
  // @ts-expect-error: not every member of this union is a status
  expect(LL.schedule.status['completed' as 'completed' | 'expired']()).toBe('Completed');
});

test('a failed submission is recognised by the words of the server, with the apostrophe at the end', () => {
  expect(LL.questionnaire.error.sectionResetByUser()).toBe("Section may have been reset by another user'");
});
