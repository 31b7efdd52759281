import { table } from '#store';

/** A device as the app describes it. Only its id is read here. */
export interface Device {
  uuid: string;
  [fact: string]: unknown;
}

/**
 * A sign-in that goes on until a logout removes it or another device takes the account over. The age of its tokens
 * doesn't end it.
 */
export interface Session {
  sessionID: string;
  userID: string;
  /** Missing until the app has registered it, which it does once the person has agreed to end any other session. */
  device?: Device;
  pushToken?: string;
  /** The id of the device that has taken the account over. */
  takenOverBy?: string;
}

export const sessions = table<Session>({
  id: (session) => session.sessionID,
  sample: () => [],
  inState: ({ userID, device, pushToken, takenOverBy }) => ({ userID, device: device?.uuid, pushToken, takenOverBy }),
});
