/*
 * Runs two phones against the same backend and checks that what one person writes reaches the
 * other.
 */
import { test } from './journey';
import { signIn } from './steps';

test('a comment shows at once on the phone of another person', async ({ start }) => {
  const auditor = await start();
  const leader = await start({ owner: 'leader' });
  for (const [phone, email] of [
    [auditor, 'auditor@demo.test'],
    [leader, 'leader@demo.test'],
  ] as const) {
    await signIn(phone, email);
    await phone.press('Issues');
    await phone.press(/Does the espresso run/);
    await phone.press('Activity');
    await phone.press('Comments');
  }
  // The leader's phone already shows the comments and is not touched again, so the text must
  // arrive by itself.
  await auditor.press('Add a comment...');
  await auditor.type('Add a comment...', 'The grinder is set anew');
  await auditor.press('Submit');
  await leader.see('The grinder is set anew');
});
