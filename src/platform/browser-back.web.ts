import { type CloseFirst } from './contracts';

/** Milliseconds for which the router waits when it has sent the browser back. Then it writes its screens where that still is. */
const ROUTER_PATIENCE = 100;

/** What lies over the screen, the latest last. */
const closings: (() => void)[] = [];

/** Until the browser is where the router has sent it. */
let sent: { steps: number; isGivenUp: boolean } | undefined;
/** Until the browser is back where it was. Then this is called. */
let returning: (() => void) | undefined;

const go = history.go.bind(history);

const readPlace = () => (history.state as { place?: number } | null)?.place ?? 0;
/** The place of the present page in this tab's history. Each page holds its own, since a browser tells no direction. */
let place = readPlace();

function writePlaces() {
  const push = history.pushState.bind(history);
  const replace = history.replaceState.bind(history);
  history.pushState = (state, ...page) => push({ ...state, place: ++place }, ...page);
  history.replaceState = (state, ...page) => replace({ ...state, place }, ...page);
}

function goWhereItWas(steps: number, then = () => {}) {
  returning = then;
  go(steps);
}

function follow(event: PopStateEvent) {
  const close = closings.at(-1);
  const stepsBack = place - readPlace();
  place = readPlace();
  if (returning) {
    event.stopImmediatePropagation();
    returning();
    returning = undefined;
  } else if (sent) {
    const { steps, isGivenUp } = sent;
    sent = undefined;
    if (!isGivenUp) return;
    // The router would take it for a press of the Back button, and show the screens as they were.
    event.stopImmediatePropagation();
    goWhereItWas(-steps);
  } else if (close && stepsBack > 0) {
    event.stopImmediatePropagation();
    goWhereItWas(stepsBack, close);
  }
}

/** Listeners of the page are told in their order: to be called before the router starts. */
export function hearBackFirst(): void {
  writePlaces();
  history.go = (steps = 0) => {
    const way = { steps, isGivenUp: false };
    sent = way;
    setTimeout(() => (way.isGivenUp = true), ROUTER_PATIENCE);
    go(steps);
  };
  addEventListener('popstate', follow);
}

export const closeFirst: CloseFirst = (close) => {
  closings.push(close);
  return () => void closings.splice(closings.lastIndexOf(close), 1);
};
