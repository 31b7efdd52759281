/*
 * These journeys check what a person can reach on a small screen and what a screen reader can find
 * there. Two of them enlarge the letters, raise the keyboard and expect nothing below the line
 * where it begins. The third opens layer after layer and asks which texts can still be found.
 */
import { expect, test } from './journey';
import { closeFirstNotice, findAudit, openAudit, signIn } from './steps';

const smallPhone = { width: 320, height: 568, keyboard: 253 };

for (const hardware of [
  { ...smallPhone, fontScale: 1.3 },
  { width: 360, height: 640, keyboard: 300, fontScale: 2 },
]) {
  test(`people can be chosen while one searches, with letters at ${hardware.fontScale}`, async ({ start }) => {
    const phone = await start({ hardware });
    await signIn(phone, 'leader@demo.test');
    phone.openLink('/issues/details?issueID=sample-issue-11');
    await phone.press('Add Member');
    await phone.focus(/^Search for a user/);
    await phone.showKeyboard(true);
    await phone.see(/^Ayu Lestari/);
    const { height, keyboard } = phone.hardware;
    // The keyboard covers the foot of the screen. On the smaller phone it begins at 568 - 253 =
    // 315, on the other at 640 - 300 = 340.
    expect(phone.screen.findBelow(height - keyboard)).toEqual([]);
  });
}

test('a screen reader hears only what lies on top', async ({ start }) => {
  const phone = await start();
  await signIn(phone);
  await closeFirstNotice(phone);
  await findAudit(phone, 'Store Standards Audit');
  await phone.press('Reset');
  await phone.see('Yes');
  await phone.settle();
  // Each text stands for one layer: the screen, the sheet and the question. A covered layer that
  // could still be heard would show up in the joined text, as in "Continue,Yes".
  const hear = () => ['View By', 'Continue', 'Yes'].filter((text) => phone.screen.find(text)).join();
  expect(hear()).toBe('Yes');
  await phone.press('No');
  await phone.until(() => hear() === 'Continue', 'only the sheet');
  await phone.press('Close');
  await phone.until(() => hear() === 'View By', 'only the screen');

  await openAudit(phone);
  await phone.press('Add Photo: Camera');
  await phone.see('Take photo');
  await phone.until(() => !phone.screen.find('Next'), 'only the camera');
});

test('the buttons of a long dialog can be reached', async ({ start }) => {
  const phone = await start({ hardware: { ...smallPhone, fontScale: 2 } });
  await signIn(phone);
  phone.openLink('/issues/filter-option');
  await phone.press('Save Filter');
  await phone.settle();
  await phone.showKeyboard(true);
  const { height, keyboard } = phone.hardware;
  expect(phone.screen.findBelow(height - keyboard)).toEqual([]);
  await phone.see('Yes');
});
