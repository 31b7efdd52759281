import { table } from '#store';

/** The version that is offered to everybody who has another one. There is none until `POST /_dev/app-update` says so. */
export interface AppUpdate {
  latestVersion: string;
  isForced: boolean;
}

export const appUpdates = table<AppUpdate>({
  id: () => 'latest',
  sample: () => [],
});

export interface DismissedUpdate {
  deviceID: string;
  dismissedAt: string;
}

export const dismissedUpdates = table<DismissedUpdate>({
  id: ({ deviceID }) => deviceID,
  sample: () => [],
  inState: (dismissed) => dismissed,
});
