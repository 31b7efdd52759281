/*
 * Checks what the page reports about its own faults and speed, once by the error events stored in
 * the back end and once by the body of a tracing request on its way out.
 */
import { expect, signIn, test } from './journey';

test('what nobody caught is reported once, before and after the client has come', async ({
  page,
  backend,
  expectedErrors,
}) => {
  expectedErrors.push(/uncaught .*(first|second|third) fault/);
  await signIn(page);
  const reported = async () => {
    const events: { message: string; tags: object }[] = (await backend.state()).errorEvents;
    return events.map(({ message, tags }) => ({ message, tags }));
  };
  const tags = expect.objectContaining({ userID: 'ayu', appVersion: expect.any(String) });

  // The first one has the client loaded.
  await page.evaluate(() => void setTimeout(() => Promise.reject(new Error('first fault'))));
  // The whole list is compared, so a fault reported twice fails here, too.
  await expect.poll(reported).toEqual([{ message: 'first fault', tags }]);
  await page.evaluate(() => void setTimeout(() => Promise.reject(new Error('second fault'))));
  await expect.poll(reported).toHaveLength(2);
  // Thrown from a timer, the error reaches the window instead of going back to the test through
  // evaluate. Unlike the two rejected promises before, this is a plain throw.
  await page.evaluate(() => {
    setTimeout(() => {
      throw new Error('third fault');
    });
  });
  await expect
    .poll(reported)
    .toEqual(['first fault', 'second fault', 'third fault'].map((message) => ({ message, tags })));
});

test('a change of the screen is traced, with its requests', async ({ page, backend, expectedErrors }) => {
  expectedErrors.push(/uncaught .*first fault/);
  // Every second one is, by chance.
  await page.addInitScript(() => {
    // Halved, each number lies below 0.5, so a draw with even odds always hits.
    const { random } = Math;
    Math.random = () => random() / 2;
  });
  await signIn(page);
  await page.evaluate(() => void setTimeout(() => Promise.reject(new Error('first fault'))));
  await expect.poll(async () => (await backend.state()).errorEvents).toHaveLength(1);

  const traced = page.waitForRequest((request) => /"type":"transaction"/.test(request.postData() ?? ''));
  await page.getByText('Schedules', { exact: true }).click();
  // The body has one JSON text per line, and the transaction is the last.
  const { transaction, spans } = JSON.parse((await traced).postData()!.split('\n').at(-1)!);
  expect(transaction).toBe('schedule');
  expect(spans.map(({ op }: { op: string }) => op)).toContain('http.client');
});
