/** The ids of a filter, joined by "|" when they come as one text. `null` is no restriction. */
export function makeQueryStringArrayOrNull(value: unknown): string[] | null {
  if (!value || value === '_all_') return null;
  return Array.isArray(value) ? value : String(value).split('|');
}
