import { makeChoice } from './make-choice';

/**
 * What was typed in the last moments before the app ended may be gone: it is stored after half a second at most, and a
 * browser's store takes its time for that.
 */
const UNSTORED_MS = 900;

const copyOf = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value ?? null));
const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

interface Entry {
  value: unknown;
  /** What stood there before, and until when. */
  earlier: { value: unknown; until: number }[];
}

/**
 * Somebody works while everything else happens at the wrong moment. The same seed gives the same life. What must hold is
 * said in one way: `enter` notes what the person has entered, and `expectEntered` where it has to be, once and no more.
 */
export class Life {
  readonly choose: ReturnType<typeof makeChoice>;
  readonly faults: string[] = [];
  private readonly steps: string[] = [];
  private readonly entries = new Map<string, Entry>();
  private readonly begunAt = Date.now();
  private endOfApp: number | undefined;

  constructor(seed: number) {
    // Seeds that are neighbours begin alike.
    this.choose = makeChoice(seed * 7919);
  }

  /** Takes one of these times, in milliseconds, within what the app or the server does. */
  wait = (...times: number[]) => new Promise<void>((resolve) => setTimeout(resolve, this.choose(...times)));

  /** Lets one of these times pass for everybody. */
  pass = (...times: number[]) => jest.advanceTimersByTimeAsync(this.choose(...times));

  /** Lets time pass until the work has ended, or a minute is over: then nobody knows what became of it. */
  async finish<Result>(work: Promise<Result>): Promise<Result | undefined> {
    let isOver = false;
    const ended = work.finally(() => (isOver = true));
    ended.catch(() => undefined);
    for (let waited = 0; waited < 60_000 && !isOver; waited += 100) await jest.advanceTimersByTimeAsync(100);
    return isOver ? ended : undefined;
  }

  note(step: string) {
    this.steps.push(`${((Date.now() - this.begunAt) / 1000).toFixed(1)} ${step}`);
  }

  fault(what: string) {
    this.faults.push(what);
    this.note(`FAULT: ${what}`);
  }

  /** Each field by a name of its own. */
  enter(field: string, value: unknown) {
    const { value: before, earlier } = this.entries.get(field) ?? { value: undefined, earlier: [] };
    this.entries.set(field, {
      value: copyOf(value),
      earlier: [...earlier, { value: copyOf(before), until: Date.now() }],
    });
    this.note(`entered ${field}: ${JSON.stringify(value)}`);
  }

  getEntered<Value>(field: string): Value | undefined {
    return this.entries.get(field)?.value as Value | undefined;
  }

  /** The person has been told that this stands there now, or has thrown away what was entered. */
  accept(shown: Record<string, unknown>) {
    for (const [field, value] of Object.entries(shown)) this.entries.set(field, { value: copyOf(value), earlier: [] });
  }

  noteEndOfApp() {
    this.endOfApp ??= Date.now();
  }

  /**
   * `place` is the screen, the phone or the server. What a screen shows after the app has ended may lack the last moments;
   * the person goes on from there.
   */
  expectEntered(place: string, shown: Record<string, unknown>) {
    const { endOfApp } = this;
    for (const [field, value] of Object.entries(shown)) {
      const { value: entered, earlier } = this.entries.get(field) ?? { value: undefined, earlier: [] };
      if (isSame(copyOf(value), copyOf(entered))) continue;
      const mayBeLost = ({ value: before, until }: Entry['earlier'][number]) =>
        endOfApp !== undefined && until >= endOfApp - UNSTORED_MS && isSame(copyOf(value), before);
      if (!earlier.some(mayBeLost)) {
        this.fault(`${place}: ${field} is ${JSON.stringify(value)}, entered was ${JSON.stringify(entered)}`);
      }
      this.accept({ [field]: value });
    }
    this.endOfApp = undefined;
  }

  tell = () => [...this.faults, ...this.steps].join('\n');
}

/**
 * Runs a few lives with every `npm test`, and as many as LIVES says, from the one that SEED names:
 * LIVES=300 npm test -- random-lives
 */
export function testLives(name: string, few: number, live: (life: Life) => Promise<void>) {
  const first = Number(process.env.SEED ?? 1);
  const count = Number(process.env.LIVES ?? (process.env.SEED ? 1 : few));
  const run = async () => {
    jest.useFakeTimers();
    jest.spyOn(console, 'error').mockImplementation(() => undefined);
    jest.spyOn(console, 'warn').mockImplementation(() => undefined);
    const failed: string[] = [];
    for (let seed = first; seed < first + count; seed += 1) {
      jest.setSystemTime(new Date('2026-03-02T04:00:00Z'));
      const life = new Life(seed);
      await live(life).catch((error: unknown) => life.fault(error instanceof Error ? `${error.stack}` : String(error)));
      if (life.faults.length) failed.push(`SEED=${seed}\n${life.tell()}`);
    }
    if (failed.length) throw new Error(`${failed.length} of ${count} lives went wrong.\n\n${failed.join('\n\n')}`);
  };
  test(name, run, 60_000 + count * 10_000);
}
