import { table } from '#store';

import { organizationID } from './organizations';
import { type Sampling } from './sampling';

/** Photos and videos of audits that were done long ago. Only how many is kept; the rest follows from their numbers. */
export interface SamplePictures {
  seriesID: string;
  organizationID: string;
  /** ISO text of the last one's time. */
  until: string;
  days: number;
  count: number;
}

export const samplePictures = table<SamplePictures>({
  id: ({ seriesID }) => seriesID,
  sample: ({ now, scenario }: Sampling) => [
    {
      seriesID: 'earlier',
      organizationID,
      until: now.toISOString(),
      ...(scenario === 'gallery' ? { count: 20_000, days: 730 } : { count: 200, days: 92 }),
    },
  ],
});

/** Its number says what is on it. */
export const samplePath = (siteID: string, seriesID: string, number: number, isVideo = false) =>
  `report/${organizationID}/${siteID}/${isVideo ? 'video' : 'photo'}/sample-${seriesID}/${number}.${isVideo ? 'webm' : 'jpg'}`;

export function readSamplePath(path: string): { number: number; isVideo: boolean } | undefined {
  const [, number, extension] =
    /^report\/juniper-corner\/[^/]+\/(?:photo|video)\/sample-[^/]+\/(\d{1,6})\.(jpg|webm)$/.exec(path) ?? [];
  return number ? { number: Number(number), isVideo: extension === 'webm' } : undefined;
}

/** In bytes: all are as large, so that it is known before they are drawn. */
export const sampleSize = ({ isVideo }: { isVideo: boolean }) => (isVideo ? 600_000 : 200_000);
