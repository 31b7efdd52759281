import { type KeepAppFiles } from './contracts';

/** Milliseconds. The browser may end the worker in the middle. */
const LONGEST_WAIT = 120_000;

export const keepAppFiles: KeepAppFiles = async () => {
  // Without a worker, as in a private window, nothing can be kept.
  if (!(await navigator.serviceWorker?.getRegistration())) return;
  const { active } = await navigator.serviceWorker.ready;
  const { port1, port2 } = new MessageChannel();
  const failure = await new Promise<string | undefined>((resolve) => {
    port1.onmessage = ({ data }) => resolve(data);
    setTimeout(() => resolve('No answer'), LONGEST_WAIT);
    active?.postMessage('keep the app', [port2]);
  });
  port1.close();
  if (failure) throw new Error(`The app may not open without a network: ${failure}`);
};
