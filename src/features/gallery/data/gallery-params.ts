import { useMemo } from 'react';

import { dayjs } from '@/domain/dates';
import { createParamAtom } from '@/services/navigation/screen-params';

const lists = ['source', 'type', 'qnrs', 'auditors', 'siteID', 'deptIDs'] as const;
const texts = ['startDate', 'endDate', 'sortDirections'] as const;

/** What the gallery shows, as the addresses of its screens hold it. What is missing limits nothing, but for the days. */
export type GalleryFilter = { [Name in (typeof lists)[number]]?: string[] } & {
  /** Days, "YYYY-MM-DD". */
  startDate?: string;
  endDate?: string;
  sortDirections?: string;
};

/** Takes what is known of a record that anyone may have written. A list of one may have become a text. */
export function readGalleryFilter(raw: Record<string, unknown>): GalleryFilter {
  const valuesOf = (name: string) =>
    [raw[name]].flat().filter((value): value is string => typeof value === 'string' && value !== '');
  const filter: GalleryFilter = {};
  for (const name of lists) if (valuesOf(name).length > 0) filter[name] = valuesOf(name);
  for (const name of texts) if (valuesOf(name)[0]) filter[name] = valuesOf(name)[0];
  return filter;
}

/** The days in force: those that were chosen, one alone if there is no other, or the last week. */
export function getDays({ startDate, endDate }: GalleryFilter): Required<Pick<GalleryFilter, 'startDate' | 'endDate'>> {
  const end = endDate ?? startDate ?? dayjs().format('YYYY-MM-DD');
  return { startDate: startDate ?? dayjs(end).subtract(7, 'day').format('YYYY-MM-DD'), endDate: end };
}

const { useParams } = createParamAtom();

/** What the address of the calling screen asks for. It stays the same record as long as nothing changes. */
export function useGalleryParams(): { params: GalleryFilter; raw: Record<string, unknown> } {
  const { params: raw } = useParams();
  const text = JSON.stringify(readGalleryFilter(raw));
  return { params: useMemo(() => JSON.parse(text) as GalleryFilter, [text]), raw };
}
