import { type PopulatedAttachmentGallery } from '@/domain/records/gallery';
import { envConfig } from '@/services/env-config';

/** One photo or video, or the first of a day, a year or a site that it stands for. */
export type GalleryAttachment = PopulatedAttachmentGallery & {
  id: string;
  siteID: string;
  /** "2026-12-23 12:15", as the organisation's clock had it. */
  submittedDate: string;
  /** How many it stands for. */
  noOfAttachments?: number;
};

export const isVideo = ({ attachmentType }: Pick<GalleryAttachment, 'attachmentType'>) => attachmentType === 'video';

type Paths = Pick<GalleryAttachment, 'attachmentPath' | 'thumbnailPath'>;

const address = (path: string) => `${envConfig.thumbnailWorkerUrl}/${path}`;

/** A small copy. The size is in points. The service knows the address only as it is written here. */
export const getGalleryThumbnailUrl = ({ thumbnailPath, attachmentPath }: Paths, size: number, quality = 60) =>
  `${address(thumbnailPath || attachmentPath || '')}?h=${size}%&${size}%&q=${quality}`;

export const getGalleryImagelUrl = ({ thumbnailPath, attachmentPath }: Paths) =>
  address(attachmentPath || thumbnailPath || '');

export const getVideoUrl = ({ attachmentPath }: Pick<GalleryAttachment, 'attachmentPath'>) => address(attachmentPath);
