import { type WSContext } from 'hono/ws';

import { type User } from '#data/users';
import { type Rows } from '#store';

/** The connection of one client to the live database. */
export interface Line {
  socket: WSContext;
  /** Who signed in over it. */
  userID?: string;
  /** What it listens to. */
  paths: Set<string>;
}

/** Clients that listen to the live database. */
export class LiveLines {
  private readonly lines = new Set<Line>();
  private news: { folder: string; key: string; value: unknown }[] = [];

  constructor(private readonly users: Rows<User>) {}

  add(line: Line): void {
    this.lines.add(line);
  }

  remove(line: Line): void {
    this.lines.delete(line);
  }

  /** The messages of an issue are for the people of its organisation. There is nothing else to read. */
  mayRead({ userID = '' }: Line, path: string): boolean {
    const user = this.users.get(userID);
    const [, root, organizationID, issueID, ...below] = path.split('/');
    return (
      user?.status === 'active' &&
      root === 'issueMessage' &&
      organizationID === user.organizationID &&
      !!issueID &&
      below.length === 0
    );
  }

  /** Waits with it for `deliver`. */
  note(folder: string, key: string, value: unknown): void {
    this.news.push({ folder, key, value });
  }

  /** Called after each save, so that nobody is told what a crash would take back. */
  deliver(): void {
    for (const { folder, key, value } of this.news.splice(0)) {
      const frame = JSON.stringify({ t: 'd', d: { a: 'd', b: { p: `${folder.slice(1)}/${key}`, d: value } } });
      for (const line of this.lines) {
        if (line.paths.has(folder) && this.mayRead(line, folder)) line.socket.send(frame);
      }
    }
  }

  /** The clients come back by themselves, and listen again. */
  breakOff(): void {
    for (const { socket } of this.lines) socket.close();
  }
}
