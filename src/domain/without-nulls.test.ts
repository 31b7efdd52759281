import { withoutNulls } from './without-nulls';

test('members that are null go, at any depth; elements of lists stay, and so does what has none', () => {
  const sound = { text: '', list: [0, false], inner: { at: 1 } };
  expect(withoutNulls(sound)).toBe(sound);
  const reply = { name: null, sound, questions: [{ choices: null, photos: [null] }], when: { No: [{ unit: null }] } };
  expect(withoutNulls(reply)).toEqual({ sound, questions: [{ photos: [null] }], when: { No: [{}] } });
  expect('name' in withoutNulls(reply)).toBe(false);
  expect(withoutNulls(reply).sound).toBe(sound);
});
