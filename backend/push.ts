import { type WSContext } from 'hono/ws';

import { type Session } from '#data/sessions';
import { type Rows } from '#store';

/** Browsers that wait for push messages. */
export class PushConnections {
  /** Each browser with the id of its session. */
  private readonly sockets = new Map<WSContext, string>();

  constructor(private readonly sessions: Rows<Session>) {}

  add(sessionID: string, socket: WSContext): void {
    this.sockets.set(socket, sessionID);
  }

  remove(socket: WSContext): void {
    this.sockets.delete(socket);
  }

  /** Hands the message to the browsers in which the person is signed in, as it is, and tells how many there were. */
  send(userID: string, message: unknown): number {
    const receivers = [...this.sockets].filter(([, sessionID]) => {
      const session = this.sessions.get(sessionID);
      return session?.userID === userID && !session.takenOverBy;
    });
    receivers.forEach(([socket]) => socket.send(JSON.stringify(message)));
    return receivers.length;
  }
}
