import { expect, type Page } from '@playwright/test';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** Signs the next empty slot of the review. */
export async function sign(page: Page, name: string) {
  await page
    .getByRole('button', { name: /Tap to sign/i })
    .first()
    .click();
  const pad = (await page.getByTestId('signature-pad').boundingBox())!;
  await page.mouse.move(pad.x + 40, pad.y + 40);
  await page.mouse.down();
  await page.mouse.move(pad.x + 200, pad.y + 90, { steps: 8 });
  await page.mouse.up();
  await page.getByLabel('Name', { exact: true }).fill(name);
  await page.getByLabel('Role', { exact: true }).fill('Cook');
  await button(page, 'Save').click();
  await expect(page.getByText(`Name: ${name}`)).toBeVisible();
}

/** For the next empty slot of the review. */
export async function takeSelfie(page: Page) {
  const empty = page.getByRole('button', { name: /^Take (a )?selfie/i }).first();
  const taken = page.getByRole('button', { name: /^Selfie/ });
  await empty.waitFor();
  const count = await taken.count();
  await empty.click();
  await page.getByRole('button', { name: 'Take photo' }).click();
  await page.getByTestId('use-photo').click();
  await expect(taken).toHaveCount(count + 1);
}

export async function submit(page: Page) {
  await button(page, 'Submit').click();
  await button(page, 'Yes').click();
}

/**
 * From the opened row of an audit, or from its review: presses what is offered, and again after each failure, until the
 * report is submitted. Gives the number of presses.
 */
export async function submitPatiently(page: Page, patience = 60_000): Promise<number> {
  const end = page.getByText('Report Submitted!');
  // Another dialog has a "Yes" that leaves failed files behind.
  const confirmation = page.getByRole('alertdialog').filter({ hasText: 'want to submit this report' });
  const offers = [
    // The notice that a press needs the network has this button.
    button(page, 'OK'),
    button(page, 'Retry'),
    confirmation.getByRole('button', { name: 'Yes', exact: true }),
    page.getByRole('button', { name: 'Sync with Server', exact: true, disabled: false }),
    page.getByRole('button', { name: 'Submit', exact: true, disabled: false }),
  ];
  const anything = offers.reduce((all, offer) => all.or(offer), end).first();
  for (let presses = 0; ;) {
    await anything.waitFor({ timeout: patience });
    if (await end.isVisible()) return presses;
    for (const offer of offers) {
      if (!(await offer.isVisible())) continue;
      // A dialog that is just closing takes none.
      await offer.click({ timeout: 2_000 }).then(
        () => (presses += 1),
        () => undefined,
      );
      break;
    }
  }
}

/** From the result of a submission. */
export async function returnToSchedules(page: Page) {
  await button(page, 'Got It!').click();
  await page.waitForURL(/home\/schedule/);
}
