async function start() {
  await Promise.resolve();
  console.log('web entry');
  await import('expo-router/entry');
}
void start();
