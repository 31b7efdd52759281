import { type Href } from '@/services/navigation/href';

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

/** The address of the screen that ends an audit. */
export const payoffHref = ({ siteName, flagCount, dateOfVisit, timeOfVisit, duration }: PayoffData): Href => ({
  pathname: '/questionnaire/payoff',
  query: {
    data: encodeURIComponent(JSON.stringify({ siteName, flagCount, dateOfVisit, timeOfVisit, duration })),
  },
});

/** Anyone can write an address: what can't be read says nothing. */
export function readPayoff(data: string | string[] | undefined): PayoffData {
  const text = [data].flat()[0] ?? '';
  try {
    // In an address that was opened again, the router has decoded it already.
    const payoff: unknown = JSON.parse(text.startsWith('{') ? text : decodeURIComponent(text));
    return typeof payoff === 'object' && payoff ? payoff : {};
  } catch {
    return {};
  }
}
