import { DEVICE_ID_ENTRY } from '@/platform/device-info-entry';
import { queryClient } from '@/services/query/query-client';
import { forgetStoredQueries } from '@/services/query/stored-queries';
import { resetPersonalCells } from '@/services/stores/personal-cell';
import { storage } from '@/services/stores/storage';
import { isUnsentWork } from '@/services/stores/unsent-work';
import { supportChatClient } from '@/services/support-chat/support-chat-client';

import { authStateRepository } from './auth-state';

const LAST_USER = 'lastSignedInUser';

/** Tells whose the reports are that the server doesn't have yet. */
export const lastSignedInUser = {
  get: () => storage.getString(LAST_USER),
  set: (userID: string) => storage.set(LAST_USER, userID),
};

/** Work that the server doesn't have, whose it is, and the id of this device. All else goes when a person signs out. */
const outlivesSession = (entry: string) => isUnsentWork(entry) || entry === LAST_USER || entry === DEVICE_ID_ENTRY;

/** Makes room for the next person. `keepSession`: one is signing in already. */
export function forgetPersonalData({ keepSession }: { keepSession: boolean }): void {
  void queryClient.cancelQueries();
  queryClient.getQueryCache().clear();
  // The login that is under way is a mutation itself.
  if (!keepSession) queryClient.getMutationCache().clear();
  forgetStoredQueries();
  resetPersonalCells();
  supportChatClient.forgetUser();
  storage
    .keys()
    .filter((entry) => !outlivesSession(entry))
    .forEach((entry) => storage.remove(entry));
  if (keepSession) {
    authStateRepository.storeAgain();
  }
}
