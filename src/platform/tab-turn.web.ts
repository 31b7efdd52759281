import { isOwner } from './browser-database';
import { type TabTurn } from './contracts';

/** What tabs tell each other. Only the one that has its turn answers. */
type Message = 'Is it open?' | 'It is open' | 'Hand it over';

/** Whoever holds this lock has its turn. */
const LOCK = 'tavelo';
/** Milliseconds after which a silent tab counts as frozen. */
const PATIENCE = 3_000;
/** Milliseconds between two tries while the page that was here before a reload may still hold the lock. */
const INTERVAL = 50;
/** Milliseconds for each thing that is done before the turn ends. */
const LONGEST_FINISH = 10_000;

const channel = new BroadcastChannel(LOCK);
const send = (message: Message) => channel.postMessage(message);
const pause = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds));

let turn: 'waiting' | 'here' | 'ending' | 'over' = 'waiting';
let begin: () => void;
const begun = new Promise<void>((resolve) => (begin = resolve));
let release: () => void;
const released = new Promise<void>((resolve) => (release = resolve));
let hearAnswer: () => void = () => undefined;
const finishes: (() => Promise<unknown>)[] = [];

export const tabTurn: TabTurn = {
  beforeEnd: (finish) => void finishes.unshift(finish),
  async confirm() {
    // A tab that was frozen may go on before it hears that another one has taken its place.
    if (turn === 'over' || !(await isOwner())) await new Promise(() => {});
  },
};

interface Screens {
  /** Says that the app is open in another tab. Resolves when the person wants it here. */
  tellElsewhere(): Promise<void>;
  /** Lets nobody enter anything any more. */
  cover(): void;
}

/** Resolves when this tab may read what is stored. No other one works with it then. */
export async function takeTurn({ tellElsewhere, cover }: Screens): Promise<void> {
  channel.onmessage = ({ data }: MessageEvent<Message>) => {
    if (data === 'It is open') hearAnswer();
    else if (turn === 'here' || turn === 'ending') {
      send('It is open');
      if (data === 'Hand it over' && turn === 'here') void handOver(cover);
    }
  };
  // A page that is going answers nobody. One that comes back as it was may hold what others have changed.
  addEventListener('pagehide', () => channel.close());
  addEventListener('pageshow', ({ persisted }) => persisted && location.reload());

  await hold({ ifAvailable: true });
  if (!hasBegun() && (await isOpenElsewhere())) {
    document.addEventListener('visibilitychange', () => void (document.hidden || hold({ ifAvailable: true })));
    tellElsewhere().then(takeOver).catch(reportError);
  }
  await begun;
}

const hasBegun = () => turn !== 'waiting';

/** Resolves when the lock is here, or can't be had. */
const hold = (options: LockOptions) =>
  new Promise<void>((resolve, reject) => {
    const take = (lock: Lock | null) => {
      const isMine = lock !== null && !hasBegun();
      if (isMine) {
        turn = 'here';
        begin();
      }
      resolve();
      return isMine ? released : undefined;
    };
    // Another tab takes it away from one that is frozen.
    navigator.locks.request(LOCK, options, take).catch((error) => (hasBegun() ? location.reload() : reject(error)));
  });

/** False when the lock became free meanwhile, and is here. */
async function isOpenElsewhere(): Promise<boolean> {
  let isDecided = false;
  void ask('Is it open?').then(() => (isDecided = true));
  while (!hasBegun() && !isDecided) {
    await pause(INTERVAL);
    await hold({ ifAvailable: true });
  }
  return !hasBegun();
}

/** Whether the tab that has its turn answers. */
function ask(message: Message): Promise<boolean> {
  send(message);
  return Promise.race([
    new Promise<void>((resolve) => (hearAnswer = resolve)).then(() => true),
    pause(PATIENCE).then(() => false),
  ]);
}

async function takeOver(): Promise<void> {
  void hold({});
  while (await ask('Hand it over')) {
    await pause(PATIENCE);
    if (hasBegun()) return;
  }
  if (!hasBegun()) await hold({ steal: true });
}

async function handOver(cover: () => void): Promise<void> {
  turn = 'ending';
  cover();
  for (const finish of finishes) {
    await Promise.race([finish().catch(reportError), pause(LONGEST_FINISH)]);
  }
  turn = 'over';
  release();
  location.reload();
}
