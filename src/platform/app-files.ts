import { type KeepAppFiles } from './contracts';

/** An installed app has them. */
export const keepAppFiles: KeepAppFiles = async () => undefined;
