import { type Href } from '@/services/navigation/href';

/** The text goes with one byte for each character: those that need more are written as in any address. */
export const referenceHref = (reference: string): Href => ({
  pathname: '/questionnaire/reference-viewer',
  query: { referenceURL: btoa(reference.replace(/[^ -ÿ]/gu, encodeURIComponent)) },
});

/** Nothing for what isn't a page of the web: anyone can write an address, and a "javascript:" one would run in the app. */
export function readReference(referenceURL: string | string[] | undefined): string | undefined {
  try {
    const address = atob([referenceURL].flat()[0] ?? '').trim();
    return /^https?:$/.test(new URL(address).protocol) ? address : undefined;
  } catch {
    return undefined;
  }
}
