/*
 * Checks that fields and buttons stay reachable when the keyboard is up. One journey opens several
 * sheets and looks at the views that came with each; the other two, on a small phone, check how
 * far the field has been scrolled.
 */
import { type Phone } from './device/phone';
import { expect, test } from './journey';
import { openAudit, signIn } from './steps';

/** Opens a sheet or dialog, and the keyboard for its field: what came with it must stay above. */
async function expectRoom(phone: Phone, what: string, open: () => unknown) {
  // A view keeps its tag when it is drawn anew, so a tag missing here belongs to something that
  // `open` brought.
  const before = new Set(phone.screen.all().map(({ view }) => view.tag));
  await open();
  await phone.settle();
  await phone.showKeyboard(true);
  const fresh = phone.screen.all().filter(({ view }) => !before.has(view.tag));
  const { height, keyboard } = phone.hardware;
  // With no new views the next check would pass without having looked at anything.
  expect(fresh, what).not.toHaveLength(0);
  // The line is the top edge of the keyboard. A soft failure lets the keyboard close again and the
  // later sheets have their turn.
  expect.soft(phone.screen.findBelow(height - keyboard, fresh), what).toEqual([]);
  await phone.showKeyboard(false);
}

test('the keyboard leaves room for what is typed, and for its buttons', async ({ start }) => {
  const phone = await start();
  await expectRoom(phone, 'sign-in', () => phone.see('Login'));
  await signIn(phone);

  phone.openLink('/home/file-repo');
  await phone.settle();
  await expectRoom(phone, 'new folder', () => phone.openLink('/home/file-repo?action=new-folder'));
  await phone.press('Cancel');

  phone.openLink('/issues/filter-option');
  await phone.settle();
  await expectRoom(phone, 'saved filter', () => phone.press('Save Filter'));
  await phone.press('No');

  phone.openLink('/home/schedule');
  await openAudit(phone);
  await phone.type(/double espresso/, '50');
  // Both presses belong to the opening, so the views of either step count as new.
  await expectRoom(phone, 'recommendation', async () => {
    await phone.press('Recommendation');
    await phone.press('Custom');
  });
});

test('the sign-in scrolls to the field that has the focus', async ({ platform, start }) => {
  test.skip(platform === 'android', "the system's own scroll view does that");
  const phone = await start({ hardware: { width: 360, height: 640 } });
  const { height, keyboard } = phone.hardware;
  for (const name of [/^Email Address/, 'Password']) {
    await phone.focus(name);
    await phone.showKeyboard(true);
    const field = await phone.until(() => phone.screen.findField(name), `a field ${name}`);
    // Uses the present scroll position, unlike `findBelow`, which assumes that everything is
    // scrolled down to its end.
    expect(phone.screen.currentBottomOf(field)).toBeLessThanOrEqual(height - keyboard);
    await phone.showKeyboard(false);
  }
});

test('the recommendations scroll to the field for an own one', async ({ start }) => {
  const phone = await start({ hardware: { width: 360, height: 640 } });
  await signIn(phone);
  await openAudit(phone);
  await phone.type(/double espresso/, '50');
  await phone.press('Recommendation');
  await phone.press('Custom');
  await phone.settle();
  await phone.showKeyboard(true);
  const [field, button] = [phone.screen.findField('Custom')!, await phone.see('Set')];
  // Compares the lower edges: the field has to end higher up than the button that confirms it,
  // with the scrolling of each taken into account.
  expect(phone.screen.currentBottomOf(field)).toBeLessThan(phone.screen.currentBottomOf(button));
});
