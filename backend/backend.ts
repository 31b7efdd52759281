import { type HttpBindings } from '@hono/node-server';
import { type Hono, type MiddlewareHandler } from 'hono';

import { type Sampling, type scenarios } from './data/sampling';
import { tables } from './data/tables';
import { Faults } from './faults';
import { Files } from './files';
import { GivenReplies } from './given-replies';
import { LiveLines } from './live-lines';
import { hashPassword, isPassword } from './passwords';
import { PushConnections } from './push';
import { Store } from './store';
import { Tokens } from './tokens';

export interface BackendOptions {
  dataFile: string;
  /** Forgets what the data file holds. */
  fresh?: boolean;
  demoPassword: string;
}

export interface ResetOptions {
  scenario?: (typeof scenarios)[number];
  now?: Date;
  tokenSeconds?: number;
}

/** What every route works with; found as `c.var.backend`. */
export class Backend {
  readonly store: Store<typeof tables>;
  readonly tokens: Tokens;
  readonly faults = new Faults();
  readonly givenReplies = new GivenReplies();
  readonly push: PushConnections;
  readonly live: LiveLines;
  readonly files: Files;
  /** Set by the server once it listens. Goes into mails, so it never stems from a request. */
  address = '';
  private readonly demoPasswordHash: string;

  constructor({ dataFile, fresh, demoPassword }: BackendOptions) {
    this.demoPasswordHash = hashPassword(demoPassword);
    const sampling = (clockOffsetMs: number) => this.sampling(new Date(Date.now() + clockOffsetMs), 'anywhere');
    this.store = new Store(tables, dataFile, sampling, fresh);
    this.tokens = new Tokens(this.store.settings.tokenSecret, () => this.now());
    this.push = new PushConnections(this.data.sessions);
    this.live = new LiveLines(this.data.users);
    this.files = new Files(`${dataFile}.files`);
    this.followDemoPassword(demoPassword);
  }

  get data() {
    return this.store.data;
  }

  /** The back end's clock, which the control routes can move. Nothing here asks the machine's. */
  now(): Date {
    return new Date(Date.now() + this.store.settings.clockOffsetMs);
  }

  /** Moves the clock alone: data and sessions stay. */
  setClock(now: Date): void {
    this.store.changeSettings({ clockOffsetMs: now.getTime() - Date.now() });
  }

  /** Where whoever knows the address can read an uploaded file, as a picture on a screen needs it. */
  fileAddress(referenceKey: string): string {
    return referenceKey && `${this.address}/files/${referenceKey}`;
  }

  /** Signs everybody out, too: the sample data hold no sessions. */
  reset({ scenario, now = new Date(), tokenSeconds = 3600 }: ResetOptions): void {
    this.faults.clear();
    this.givenReplies.clear();
    this.files.clear();
    this.live.breakOff();
    this.store.reset({ clockOffsetMs: now.getTime() - Date.now(), tokenSeconds }, this.sampling(now, scenario));
  }

  private sampling(now: Date, scenario: Sampling['scenario'] = 'default'): Sampling {
    return { now, scenario, demoPasswordHash: this.demoPasswordHash };
  }

  /** The data may stem from a start with another sample password. */
  private followDemoPassword(demoPassword: string): void {
    const { accounts } = this.data;
    const followers = accounts.all().filter((account) => account.hasDemoPassword);
    // They share one hash, so the first speaks for all.
    const hash = followers[0]?.passwordHash;
    if (!hash || hash === this.demoPasswordHash || isPassword(demoPassword, hash)) return;
    followers.forEach((account) => accounts.put({ ...account, passwordHash: this.demoPasswordHash }));
  }
}

export interface BackendEnv {
  Bindings: HttpBindings;
  Variables: { backend: Backend; isQueryRead?: boolean };
}

export type BackendHandler = MiddlewareHandler<BackendEnv>;

/** Declares the routes of one subject. */
export type Routes = (app: Hono<BackendEnv>) => void;
