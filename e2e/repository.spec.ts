import { expect, signIn, test } from './journey';

test('a shared folder is found, its file starred, and another file thrown away, brought back and renamed', async ({
  page,
}) => {
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  const openTab = async (name: string) => {
    await button('More: File Repository').click();
    await button(name).click();
  };
  await signIn(page);
  await page.getByText('Repository', { exact: true }).click();
  await button('Shared').click();
  await button(/^Training for new colleagues/).click();
  await button('More: First day.pdf').click();
  await expect(button('Move to Trash')).toHaveCount(0);
  await button('Add to Starred').click();
  await button('OK').click();
  await expect(page.getByText('First day.pdf successfully starred!')).toBeVisible();
  await openTab('Starred');
  await expect(button(/^First day\.pdf/)).toBeVisible();

  await button('My Files').click();
  await button('More: Notes.txt').click();
  await button('Move to Trash').click();
  await button('OK').click();
  await expect(button(/^Notes\.txt/)).toHaveCount(0);
  await openTab('Trash');
  await button('More: Notes.txt').click();
  await button('Restore').click();
  await button('OK').click();
  await expect(button('More: Notes.txt')).toHaveCount(0);
  await button('My Files').click();
  await expect(button('More: Notes.txt')).toBeVisible();

  await button('More: Notes.txt').click();
  await button('Rename').click();
  await page.getByRole('textbox', { name: 'New Name' }).fill('Opening hours.txt');
  await button('Save').click();
  await expect(button('More: Opening hours.txt')).toBeVisible();
  await button('Add New').click();
  await button('New Folder').click();
  await page.getByRole('textbox', { name: 'Create New Folder' }).fill('Suppliers');
  await button('Create').click();
  await expect(button('More: Suppliers')).toBeVisible();
});
