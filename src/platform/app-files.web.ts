import { type KeepAppFiles } from './contracts';

/** public/app-sw.js keeps them while it is being installed. */
export const keepAppFiles: KeepAppFiles = async () => {
  // Without a worker, as in a private window, nothing can be kept. The bundler of `npm start` lists no files.
  if (__DEV__ || !(await navigator.serviceWorker?.getRegistration())) return;
  const registration = await navigator.serviceWorker.register('/app-sw.js', {
    scope: '/_expo/',
    updateViaCache: 'none',
  });
  // Waits for an installation that is going on, and begins one where there is a new app.
  await registration.update();
  const worker = registration.installing;
  await new Promise<void>((resolve, reject) => {
    const look = () => {
      if (worker?.state === 'redundant') reject(new Error('The app may not open without a network'));
      else if (worker?.state !== 'installing') resolve();
    };
    worker?.addEventListener('statechange', look);
    look();
  });
};
