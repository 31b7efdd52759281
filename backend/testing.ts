import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import { startServer, type RunningServer, type ServerOptions } from './server';
import { issueAccessToken, startSession } from './sessions';

export const folder = mkdtempSync(join(tmpdir(), 'backend-'));
const running: RunningServer[] = [];

afterAll(async () => {
  await Promise.all(running.map((server) => server.close()));
  rmSync(folder, { recursive: true });
});

/** Each has a data file of its own, unless it is told one. */
export async function start(options: Partial<ServerOptions> = {}): Promise<RunningServer> {
  const dataFile = join(folder, `data-${running.length}.json`);
  const server = await startServer({ port: 0, dataFile, demoPassword: 'demo-password', ...options });
  running.push(server);
  return server;
}

export const post = (url: string, body: unknown, headers?: Record<string, string>) =>
  fetch(url, { method: 'POST', body: typeof body === 'string' ? body : JSON.stringify(body), headers });

/** What each check-in says beside its time and place. */
export const checkInFacts = {
  type: 'scheduled',
  metadata: {
    deviceSettings: { automaticDateTimeSetting: 'enabled', isDeviceTimeChanged: false },
    offline: {
      isCheckInOffline: false,
      isDownloadedScheduleExpired: false,
      scheduleDownloadTime: '2026-03-04',
      scheduleExpiryTime: '2026-03-04',
    },
  },
};

/** A submission brings all lists, also empty ones. */
export const nothingEntered = { signatures: [], selfieSignatures: [], emailTargets: [], attachmentMetadata: {} };

/** What the app sends of a new issue of one's own beside what the person says. */
export const newIssueFacts = {
  comment: '',
  attachments: [],
  isCreateApproval: false,
  createdBy: 'ayu',
  status: 'open',
  priority: 'normal',
  photoLimit: 10,
};
export const ownIssueFacts = {
  ...newIssueFacts,
  type: 'generic',
  assignedTo: '',
  members: {},
  questionDescription: '',
  triggerNotification: true,
};

/** The access token of a new session. */
export async function tokenOf({ backend }: RunningServer, userID: string): Promise<string> {
  return (await issueAccessToken(backend, startSession(backend, userID))).accessToken;
}

/** Sends a request as a signed-in person. Gives the whole body of the reply, or fails with its status and reason. */
export async function sendAs(server: RunningServer, userID: string, method: string, path: string, body?: object) {
  const headers = { Authorization: await tokenOf(server, userID) };
  const response = await fetch(`${server.url}/v1.0${path}`, { method, body: JSON.stringify(body), headers });
  const answer = await response.json();
  if (!response.ok) throw new Error(`${response.status} ${answer.message}`);
  return answer;
}

/** Gives the reference key. */
export async function uploadAs(server: RunningServer, userID: string, name: string, type: string): Promise<string> {
  const body = new FormData();
  body.append('file', new File([name], name, { type }));
  const headers = { Authorization: await tokenOf(server, userID) };
  const address = `${server.url}/v1.0/miscellaneous/upload-file/attachment`;
  const { data } = await (await fetch(address, { method: 'POST', body, headers })).json();
  return data.attachment.referenceKey;
}
