import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { deviceRepository } from '@/services/device/device-info';
import { queryOptions } from '@/services/query/queries';
import { queryClient } from '@/services/query/query-client';
import { sendBehind } from '@/services/query/send-behind';
import { personalCell } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';

import { appVersion } from './app-version';

export const appVersionEndPoint = {
  UPDATE_INDICATOR_CHECK: '/v1.0/soft-upgrade/lite/check-indicator',
  APP_UPDATE_STATUS: '/v1.0/soft-upgrade/lite',
};

/** What the back end thinks of this version on this device. */
export interface AppUpdateIndicator {
  shouldShowIndicator?: boolean;
  shouldForceUpdate?: boolean;
  latestVersion?: string;
}

export class AppVersionRepository {
  private readonly client = apiClient.client;

  async getAppUpdateIndicator(query: { appVersion: string; deviceID: string }) {
    const reply = await this.client.get<AppUpdateIndicator>(appVersionEndPoint.UPDATE_INDICATOR_CHECK, query);
    const indicator = dataOf(reply);
    if (!indicator) throw new Error('The reply says nothing about updates');
    return indicator;
  }

  async getAppUpdateStatus(body: { action: 'dismiss'; appVersion: string; deviceID: string }) {
    return dataOf(await this.client.post(appVersionEndPoint.APP_UPDATE_STATUS, body));
  }
}

export const appVersionRepository = new AppVersionRepository();

async function thisApp() {
  const { uuid } = await deviceRepository.getDeviceInfo();
  return { appVersion, deviceID: uuid };
}

export const appUpdateQuery = queryOptions({
  queryKey: ['appVersionData'],
  queryFn: async () => appVersionRepository.getAppUpdateIndicator(await thisApp()),
});

/** An update on its way: what has been done, or what went wrong. */
export interface AppUpdateState {
  /** The person can't put it off. */
  isForced: boolean;
  step: 'offered' | 'running' | 'fetched' | 'saved-for-store' | 'sync-failed' | 'update-failed' | 'given-up';
}

export const appUpdateAtom = personalCell<AppUpdateState | null>(null);

function apply({ shouldShowIndicator, shouldForceUpdate }: AppUpdateIndicator): void {
  const present = rootStateStore.get(appUpdateAtom);
  // Nothing may end or begin anew what is being done.
  if (present && present.step !== 'offered') return;
  if (!shouldShowIndicator) rootStateStore.set(appUpdateAtom, null);
  else if (!connectivityStateRepository.getEnabledOfflineMode()) {
    rootStateStore.set(appUpdateAtom, { isForced: shouldForceUpdate === true, step: 'offered' });
  }
}

/** Offers an update if the back end wants that. Fails when it can't be asked. */
export async function askForUpdate(): Promise<void> {
  apply(await queryClient.fetchQuery({ ...appUpdateQuery, staleTime: 0 }));
}

/** The back end offers it again later. One that it forced in vain comes back with the next start. */
export function putUpdateOff(): void {
  const update = rootStateStore.get(appUpdateAtom);
  if (update?.isForced && update.step === 'update-failed') {
    rootStateStore.set(appUpdateAtom, { ...update, step: 'given-up' });
    return;
  }
  rootStateStore.set(appUpdateAtom, null);
  const dismiss = async () => {
    await appVersionRepository.getAppUpdateStatus({ action: 'dismiss', ...(await thisApp()) });
    void queryClient.invalidateQueries(appUpdateQuery);
  };
  // The person has what they wanted, whatever the back end says.
  void sendBehind(dismiss, { skipGlobalError: true });
}
