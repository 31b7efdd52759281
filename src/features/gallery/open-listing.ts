import { openScreen } from '@/services/navigation/open-screen';

import { type GalleryFilter } from './data/gallery-params';
import { type Grouping } from './data/gallery-repository';

export interface Listing {
  title: string;
  /** What is shown, its days included. */
  filter: GalleryFilter;
  /** Only for matches of a search: what they are grouped by, and what was searched. */
  groupBy?: Grouping;
  search?: string;
}

/** The address holds all that the listing needs, so that it is the same after a reload. */
export const openListing = ({ filter, ...query }: Listing) =>
  openScreen({ pathname: '/home/gallery-listing', query: { ...filter, ...query } });
