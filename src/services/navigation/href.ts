import { queryWithLists } from '@/services/text';

type QueryValue = string | number | boolean | null | undefined;

/** Query parameters as callers pass them. Records go as JSON texts; null and undefined leave the parameter out. */
export type Query = Record<string, QueryValue | readonly QueryValue[]>;

export type Href = string | { pathname: string; query?: Query };

/**
 * A parameter as the router stores it. The router decodes every value once more when a screen reads it, so a
 * percent sign is written as its code; otherwise a search for "50%25" comes back as "50%".
 */
export function storedParam(value: Query[string]): string | string[] | undefined {
  const stored = (single: QueryValue) => String(single).replaceAll('%', '%25');
  if (Array.isArray(value)) {
    const present = value.filter((single) => single != null);
    return present.length > 0 ? present.map(stored) : undefined;
  }
  return value == null ? undefined : stored(value as QueryValue);
}

/** The address of a route. */
export function hrefText(href: Href): string {
  if (typeof href === 'string') {
    return href;
  }
  const stored = Object.entries(href.query ?? {}).map(([name, value]) => [name, storedParam(value)]);
  const query = queryWithLists(Object.fromEntries(stored));
  return query ? `${href.pathname}?${query}` : href.pathname;
}
