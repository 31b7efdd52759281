import { FileKeeper, type FileOwner } from '@/audits/attachments/file-keeper';
import { keepStorage } from '@/platform/keep-storage';
import { tabTurn } from '@/platform/tab-turn';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { authState, authStateRepository } from '@/services/session/auth-state';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore } from '@/services/stores/root-state-store';

import { type EntryForm } from './entry-form';
import { EntryKeeper } from './entry-keeper';
import { Holders } from './holders';

/** What differs from one kind of work to the other. */
interface Ground<Entries extends object> {
  form: EntryForm<Entries>;
  /** Stores what has changed since the last write. */
  write(entered: Partial<Entries>): Promise<void>;
  /** See `EntryKeeper`. */
  shortWait?: number;
  /** It was submitted, or thrown away: nothing of it needs to be kept any more. */
  isOver(): boolean;
  files: Omit<FileOwner, 'hold' | 'store'>;
  /** Somebody begins to work on it. `isAgain`: after an end. */
  onBegin(isAgain: boolean): void;
  /** Nobody works on it any more. */
  onEnd(): void;
}

/**
 * Work that somebody has open, an audit of either kind: whose it is, who holds it, and when it is kept. It stays open until
 * all of it is on the phone. When the phone has refused that, it waits for its person, also while somebody else is signed in.
 */
export class OpenWork<Owner extends object, Entries extends object> {
  readonly files: FileKeeper;
  private readonly personID = lastSignedInUser.get();
  private readonly keeper: EntryKeeper<Entries>;
  private readonly holders = new Holders(
    () => this.begin(),
    () => void this.endUnlessHeld(),
  );

  constructor(
    readonly owner: Owner,
    private readonly ground: Ground<Entries>,
  ) {
    this.keeper = new EntryKeeper(ground.form, (entered) => ground.write(entered), this.isOwn, ground.shortWait);
    this.files = new FileKeeper({ ...ground.files, hold: this.hold, store: this.store });
    openWork.add(this);
  }

  /** The last write failed: what was entered since then is on the screen alone. */
  get isFailingAtom() {
    return this.keeper.isFailingAtom;
  }

  /** Keeps it open for as long as somebody works on it. Gives the operation that lets go, which may be called again. */
  hold = (): (() => void) => this.holders.hold();
  /** Holds it while somebody's work on it runs, who may leave its screens meanwhile. */
  during = <Result>(work: () => Promise<Result>): Promise<Result> => this.holders.during(work);

  /** Stores it within half a second, where it delays no press. Each change asks for it by itself. */
  keepSoon = (): void => this.keeper.keepSoon();
  /** See `EntryKeeper`. */
  pause = (): Promise<void> => this.keeper.pause();

  /** Stores it at once. Resolves when the phone has stored everything, or has refused to; `store` fails then. */
  keep = (): Promise<void> => this.keeper.keep();
  store = (): Promise<void> => this.keeper.store();

  /** For whoever ends the work: resolves when each file is in its place, and everything is on the phone. */
  settled = async (): Promise<void> => {
    await this.files.allArrived();
    await this.keep();
  };

  /** See `EntryKeeper`. */
  takeOver = (onPhone: Entries): void => this.keeper.takeOver(onPhone);
  startAnew = (onPhone: Entries): void => this.keeper.startAnew(onPhone);
  stop = (): void => this.keeper.stop();

  /** Whether it belongs to the person who is signed in. The next one may have work of the same id. */
  isOwn = (): boolean => lastSignedInUser.get() === this.personID;

  /** False when it was submitted, or thrown away. */
  isOnPhone = (): boolean => this.isOwn() && !this.ground.isOver();

  /** Whether it can be brought to the server now. */
  isSendable = (): boolean => {
    const isSignedOut = authStateRepository.getStatus() === 'unauthenticated';
    return !connectivityStateRepository.getEnabledOfflineMode() && !isSignedOut && this.isOnPhone();
  };

  private begin(): void {
    const isAgain = !openWork.has(this);
    openWork.add(this);
    this.keeper.start();
    this.ground.onBegin(isAgain);
    keepStorage();
  }

  private async endUnlessHeld(): Promise<void> {
    await this.keep();
    if (this.holders.hasAny() || (!this.ground.isOver() && !this.keeper.hasKeptAll())) return;
    this.keeper.stop();
    openWork.delete(this);
    this.ground.onEnd();
  }
}

/** Everybody's open work: a photo that is still made smaller, or an upload, may outlast a sign-out. */
const openWork = new Set<Pick<OpenWork<object, object>, 'owner' | 'isOwn' | 'keep' | 'settled'>>();

/** What the signed-in person has open of one kind. */
export const findOpenWork = <Owner extends object>(kind: abstract new (...args: never[]) => Owner): Owner[] =>
  [...openWork].flatMap(({ owner, isOwn }) => (owner instanceof kind && isOwn() ? [owner] : []));

rootStateStore.sub(authState.status, () => {
  if (authStateRepository.getStatus() === 'unauthenticated') openWork.forEach((work) => void work.keep());
});

// What was typed doesn't wait for a photo that is still made smaller.
tabTurn.beforeEnd(async () => {
  const all = [...openWork];
  await Promise.all(all.map((work) => work.keep()));
  await Promise.all(all.map((work) => work.settled()));
});
