import { type KeepStorage } from './contracts';

export const keepStorage: KeepStorage = () => {
  // It would ask the person, who has just begun an audit. The others decide by themselves.
  if (navigator.userAgent.includes('Firefox')) return;
  navigator.storage.persist().catch(() => undefined);
};
