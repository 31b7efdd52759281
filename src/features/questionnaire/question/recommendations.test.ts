import { chosenLines, OWN, readRemedy, toggled } from './recommendations';

const offered = ['Clean it', 'Call the service'];
const stored = readRemedy('Clean it\nAsk Ana\nCall the service', offered);

test('what is stored comes back unchanged, in its order', () => {
  expect(stored.ownText).toBe('Ask Ana');
  expect(chosenLines(stored.selection, stored.ownText)).toEqual(['Clean it', 'Ask Ana', 'Call the service']);
});

test("an edited text of one's own takes the place of the old one, however many lines it has", () => {
  const edited = chosenLines(stored.selection, 'Ask Budi\n\nThen wait');
  expect(edited).toEqual(['Clean it', 'Ask Budi', 'Then wait', 'Call the service']);
  const again = readRemedy(edited.join('\n'), offered);
  expect(chosenLines(again.selection, 'Wait')).toEqual(['Clean it', 'Wait', 'Call the service']);
});

test('an own text that is unchosen, empty or the same as an offered one adds nothing', () => {
  expect(chosenLines(toggled(stored.selection, OWN), 'Ask Ana')).toEqual(offered);
  expect(chosenLines(stored.selection, ' ')).toEqual(offered);
  expect(chosenLines(stored.selection, 'Clean it')).toEqual(offered);
});
