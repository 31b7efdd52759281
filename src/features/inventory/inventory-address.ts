import { useRouter } from '@/services/navigation/use-router';

const names = ['siteId', 'siteName', 'timezone', 'draftReportID', 'reportID', 'scheduleName'] as const;

/** What the addresses of the inventory's screens tell; empty what one leaves out. */
export function useInventoryAddress(): Record<(typeof names)[number], string> {
  const { query } = useRouter();
  return Object.fromEntries(names.map((name) => [name, [query[name]].flat()[0] ?? ''])) as ReturnType<
    typeof useInventoryAddress
  >;
}
