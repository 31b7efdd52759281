import { changeShownText, extractUserIds, findMentionStart, insertMention, replaceUserIds } from './mentions';

const ann = '@[Ann](u1)';

test.each([
  [`Hi ${ann} and @[Bo](u2) ${ann}`, ['u1', 'u2'], 'Hi @Ann and @Bo @Ann'],
  ['mail ann@example.com', [], 'mail ann@example.com'],
  ['Hi @[Ann](u1', ['u1'], 'Hi @[Ann](u1'],
])('%s', (text, ids, sent) => {
  expect(extractUserIds(text)).toEqual(ids);
  expect(replaceUserIds(text)).toBe(sent);
});

test.each([
  ['typed after a mention', `Hi ${ann} `, 'Hi @Ann you', `Hi ${ann} you`],
  ['typed right behind it', ann, '@Ann!', `${ann}!`],
  ['typed before it', ann, 'a@Ann', `a${ann}`],
  ['between two that look alike', `${ann}${ann}`, '@Ann and @Ann', `${ann} and ${ann}`],
  ['a part of a name deleted', `Hi ${ann} you`, 'Hi @An you', 'Hi @An you'],
  ['typed into a name', ann, '@Anxn', '@Anxn'],
  ['all pasted over', `Hi ${ann}`, 'Bye', 'Bye'],
])('%s', (_, text, shown, expected) => expect(changeShownText(text, shown, 100)).toBe(expected));

test.each([
  [ann, '@Ann 123456', `${ann} 1234`],
  [ann, '@Ann 123👍', `${ann} 123`],
  [`12345${ann}`, '123456@Ann', `12345${ann}`],
])('a text that is full takes no more, and keeps its mentions: %s, %s', (text, shown, expected) =>
  expect(changeShownText(text, shown, 15)).toBe(expected),
);

test.each([
  ['Hi @', 4, { start: 3, keyword: '' }],
  ['Hi @ayu le you', 10, { start: 3, keyword: 'ayu le' }],
  [`${ann} @b`, 7, { start: 5, keyword: 'b' }],
  [`${ann} @b`, 4, undefined],
  ['ann@example', 11, undefined],
  ['@ann\nyes', 8, undefined],
])('in "%s" at %i', (text, caret, expected) => expect(findMentionStart(text, caret)).toEqual(expected));

test('a picked name replaces what was typed of it, whole or not at all', () => {
  const start = { start: 3, keyword: 'b' };
  const bo = { id: 'u2', name: 'Bo [Sales]' };
  expect(insertMention('Hi @b you', start, bo, 40)).toEqual({ text: 'Hi @[Bo Sales](u2)  you', caret: 13 });
  expect(insertMention('Hi @b you', start, bo, 20)).toBeUndefined();
});
