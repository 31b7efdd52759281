import { NotificationBackgroundHandler } from './notification-background-handler';

test('a background message goes to the handler of its type and key, else to that of its type', async () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation();
  const registry = new NotificationBackgroundHandler();
  const ran: string[] = [];
  const handler = (name: string) => async () => void ran.push(name);
  registry.registerHandler({ type: 'global', key: 'force-logout', handler: handler('replaced') });
  registry.registerHandler({ type: 'global', handler: handler('any global') });
  registry.registerHandler({ type: 'global', key: 'refresh', handler: handler('refresh') });
  registry.registerHandler({ type: 'global', key: 'force-logout', handler: handler('force-logout') });

  for (const key of ['force-logout', 'refresh', 'news']) {
    await registry.handleBackgroundNotification({ data: { type: 'global', key, value: '' } });
  }
  expect(ran).toEqual(['force-logout', 'refresh', 'any global']);
  expect(warn).not.toHaveBeenCalled();

  await registry.handleBackgroundNotification({ data: { type: 'issue', key: 'i1', value: '' } });
  expect(warn).toHaveBeenCalledWith('No handler registered for type: issue and key: i1');
  expect(ran).toHaveLength(3);
});
