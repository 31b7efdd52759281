import { atom } from 'jotai';

import { isSame } from '@/audits/reports/same-content';
import { onAppActiveChange } from '@/platform/life-cycle';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { rootStateStore } from '@/services/stores/root-state-store';

import { type EntryForm } from './entry-form';
import { mergeEntries } from './merge-entries';

/** The longest that an entry is on the screen alone, in milliseconds. */
const LONGEST_WAIT = 500;
/** From one write to the next of somebody who presses without a pause. */
const LEAST_DISTANCE = 250;
/** What another key may take. */
const NEXT_KEY = 150;

/** Keeps on the phone what is entered in a form. */
export class EntryKeeper<Entries extends object> {
  /** The last write failed: what was entered since then is in the form alone. */
  readonly isFailingAtom = atom(false);

  private timer?: ReturnType<typeof setTimeout>;
  private due = Infinity;
  /** By then, what was entered first since the last write has to be stored. */
  private latest = Infinity;
  private lastStart = -Infinity;
  /** Told after the next write. */
  private readonly waiting = new Set<() => void>();
  /** As the phone has them. Each change makes another object of what it changes, up to these. */
  private kept: Entries;
  private lastWrite = Promise.resolve();
  private lastTurn = 0;
  private stops: (() => void)[] = [];

  /**
   * `write` is given what has changed. What it fails to store it remembers, and brings along the next time. While it may not
   * write, everything stays in the form. `shortWait`: milliseconds from a change to its write, but for texts, and for many in
   * a row.
   */
  constructor(
    private readonly form: EntryForm<Entries>,
    private readonly write: (entered: Partial<Entries>) => Promise<void>,
    private readonly mayWrite: () => boolean,
    private readonly shortWait = LONGEST_WAIT,
  ) {
    this.kept = form.getValues();
  }

  /** From now on each change is on the phone half a second later at most, and when the app goes to the background. */
  start(): void {
    this.stop();
    this.stops = [
      this.form.follow([], this.keepSoon),
      // The system may end an app there at any time.
      onAppActiveChange((isActive) => void (isActive || this.keep())),
    ];
  }

  /**
   * Now, for whoever leads away from the form. Resolves when the phone has stored everything, or has refused to; `store`
   * fails then.
   */
  keep = (): Promise<void> => this.store().catch(() => undefined);

  store = (): Promise<void> => {
    this.stopWaiting();
    if (!this.hasKeptAll()) {
      if (!this.mayWrite()) return Promise.reject(new Error('Somebody else has signed in'));
      this.lastStart = Date.now();
      const entered = this.getEntered();
      this.kept = { ...this.kept, ...entered };
      this.lastWrite = this.bring(entered);
      this.waiting.forEach((resolve) => setTimeout(resolve));
      this.waiting.clear();
    }
    return this.lastWrite;
  };

  /**
   * Resolves when longer work delays nobody. That is at once while nothing is entered, and otherwise right after the next
   * entry, or when half a second brings none.
   */
  pause = (): Promise<void> =>
    new Promise((resolve) => {
      if (Date.now() - this.lastStart > LONGEST_WAIT) return resolve();
      this.waiting.add(resolve);
      setTimeout(resolve, LONGEST_WAIT);
    });

  hasKeptAll = (): boolean => !rootStateStore.get(this.isFailingAtom) && Object.keys(this.getEntered()).length === 0;

  /** The phone's entries were changed by something else. What was entered here since the last write stays. */
  takeOver(onPhone: Entries): void {
    const entered = this.form.getValues();
    const merged = mergeEntries(this.kept, entered, onPhone);
    const names = Object.keys(merged) as (keyof Entries)[];
    const same = names.filter((name) => isSame(merged[name], onPhone[name])).map((name) => [name, merged[name]]);
    this.kept = { ...onPhone, ...Object.fromEntries(same) };
    this.form.replaceValues(merged);
  }

  /** The phone's entries are those of something else now: nothing of what was entered here belongs there. */
  startAnew(onPhone: Entries): void {
    this.kept = onPhone;
    this.form.replaceValues(onPhone);
  }

  stop(): void {
    this.stopWaiting();
    this.stops.forEach((stop) => stop());
  }

  keepSoon = (isTyped = false): void => {
    const now = Date.now();
    this.latest = Math.min(this.latest, now + LONGEST_WAIT);
    // A write between two keys delays the second one. So one does for many, right behind the last that it can wait for.
    const hasTime = isTyped ? this.latest - now <= NEXT_KEY : now - this.lastStart >= LEAST_DISTANCE;
    const due = hasTime ? Math.min(now + this.shortWait, this.latest) : this.latest;
    if (due >= this.due) return;
    clearTimeout(this.timer);
    this.due = due;
    this.timer = setTimeout(() => void this.keep(), due - now);
  };

  private stopWaiting(): void {
    clearTimeout(this.timer);
    this.due = this.latest = Infinity;
  }

  private getEntered(): Partial<Entries> {
    const entries = Object.entries(this.form.getValues()) as [keyof Entries, unknown][];
    return Object.fromEntries(entries.filter(([name, value]) => value !== this.kept[name])) as Partial<Entries>;
  }

  private async bring(entered: Partial<Entries>): Promise<void> {
    const turn = ++this.lastTurn;
    try {
      await this.write(entered);
      // An earlier write may end after the phone has refused a later one.
      if (turn === this.lastTurn) rootStateStore.set(this.isFailingAtom, false);
    } catch (error) {
      // The next change, or the next attempt to leave, writes again.
      rootStateStore.set(this.isFailingAtom, true);
      observabilitySentry.logError(error);
      throw error;
    }
  }
}
