import { type WSContext } from 'hono/ws';

/** Browsers that wait for push messages. */
export class PushConnections {
  private readonly sockets = new Map<WSContext, string>();

  add(userID: string, socket: WSContext): void {
    this.sockets.set(socket, userID);
  }

  remove(socket: WSContext): void {
    this.sockets.delete(socket);
  }

  /** Hands the message to all of the person's browsers, as it is, and tells how many there were. */
  send(userID: string, message: unknown): number {
    const receivers = [...this.sockets].filter(([, owner]) => owner === userID);
    receivers.forEach(([socket]) => socket.send(JSON.stringify(message)));
    return receivers.length;
  }
}
