import { move } from '@/services/navigation/open-screen';
import { personalCell } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';

/** What the server answers to a submission. Any of it may be missing. */
export interface PayoffData {
  siteName?: string;
  flagCount?: { red?: number; yellow?: number; green?: number };
  /** As it is shown. */
  dateOfVisit?: string;
  /** "hh:mm A Z" */
  timeOfVisit?: string;
  duration?: string;
}

/** The data of the last submission. Anyone can write another address that says a report was submitted. */
const lastPayoffAtom = personalCell('');

const textOf = (value: unknown) => (typeof value === 'string' ? value : undefined);
const countOf = (value: unknown) => (typeof value === 'number' ? value : undefined);

/** Shows how an audit ended, in place of its last screen. */
export function openPayoff({ siteName, flagCount, dateOfVisit, timeOfVisit, duration }: PayoffData): void {
  const payoff: PayoffData = {
    siteName: textOf(siteName),
    flagCount: {
      red: countOf(flagCount?.red),
      yellow: countOf(flagCount?.yellow),
      green: countOf(flagCount?.green),
    },
    dateOfVisit: textOf(dateOfVisit),
    timeOfVisit: textOf(timeOfVisit),
    duration: textOf(duration),
  };
  const data = encodeURIComponent(JSON.stringify(payoff));
  rootStateStore.set(lastPayoffAtom, data);
  move('replace', { pathname: '/questionnaire/payoff', query: { data } });
}

/** Nothing without a submission behind it. */
export function readPayoff(data: string | string[] | undefined): PayoffData | undefined {
  const isKnown = data !== '' && data === rootStateStore.get(lastPayoffAtom);
  return isKnown ? (JSON.parse(decodeURIComponent(data)) as PayoffData) : undefined;
}
