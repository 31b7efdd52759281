import { type TabTurn } from './contracts';

/** A phone has no tabs. */
export const tabTurn: TabTurn = { beforeEnd: () => undefined, confirm: async () => undefined };
