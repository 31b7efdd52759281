import { expect, test } from './journey';
import { signIn } from './steps';

const product = 'House Espresso Beans 1 kg';

test('the stock of a site is counted', async ({ backend, start }) => {
  const phone = await start();
  await signIn(phone);
  await phone.press('Inventory');
  await phone.see('Café Sudirman');
  await phone.settle();
  await phone.press('Café Sudirman');
  await phone.press('Daily Coffee Bar Count');
  await phone.press('Check In');
  await phone.press(product);
  await phone.type(`Stock On Hand: ${product}`, '11');
  await phone.settle();
  await phone.press('Review');
  await phone.press('Submit');
  await phone.press('Yes');
  await phone.see('Report Submitted!');

  const { skuDetails, status } = (await backend.state()).stockReports.at(-1);
  expect(status).toBe('complete');
  expect(skuDetails).toContainEqual(expect.objectContaining({ name: product, final: 11 }));
});
