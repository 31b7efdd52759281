import { atom } from 'jotai';

import { personalCell } from '@/services/stores/personal-cell';

import { type GalleryAttachment } from './attachments';
import { type Grouping } from './gallery-repository';

/** Until the app stops. "sites" are the albums, all others the library. */
export const libraryGroupByAtom = atom<Grouping>('all');

export const tilesPerRowAtom = atom(3);

/** What the gallery says of its days when it is opened for the first time. */
export const isDownloadInfoOpenAtom = atom(true);

export const librarySearchQueryAtom = personalCell('');

/** The attachments among which the last one was opened, as they were shown: the viewer steps through them. */
export const attachmentListAtom = personalCell<readonly GalleryAttachment[]>([]);
