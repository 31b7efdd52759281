import { type SupportChat } from './contracts';

/** A browser has no client for it. */
export const supportChat: SupportChat | undefined = undefined;
