import { type Href } from '@/services/navigation/href';

/** One byte for each character; a reference is an address, which has no others. */
export const referenceHref = (reference: string): Href => ({
  pathname: '/questionnaire/reference-viewer',
  query: { referenceURL: btoa(reference) },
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
