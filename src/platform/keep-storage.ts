import { type KeepStorage } from './contracts';

export const keepStorage: KeepStorage = () => undefined;
