import { atom, useSetAtom } from 'jotai';

import { dayjs } from '@/domain/dates';
import { type GalleryAttachment } from '@/features/gallery/data/attachments';
import { type Grouping, queryText } from '@/features/gallery/data/gallery-repository';
import { useI18nContext } from '@/i18n/i18n-context';
import { DownloadError } from '@/platform/download-error';
import { downloads } from '@/platform/downloads';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { envConfig } from '@/services/env-config';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { authApiRepository } from '@/services/session/auth-api';
import { rootStateStore } from '@/services/stores/root-state-store';
import { useToastController } from '@/ui';

const MOST_ITEMS = 15;
const MOST_BYTES = 30 * 1024 * 1024;

/** Why a download failed, as the texts of the gallery name it; any other text is the service's own. */
type Failure = { reason: DownloadFailureText } | { text: string };
export type DownloadFailureText =
  'networkError' | 'storageError' | 'zipError' | 'authError' | 'cancelled' | 'genericError' | 'downloadLimitExceeded';

export type GalleryDownload =
  | { state: 'idle' }
  /** Until the archive begins to arrive. */
  | { state: 'zipping' }
  /** From 0 to 100; absent while nobody knows how much will come. */
  | { state: 'downloading'; progress?: number }
  | ({ state: 'failed' } & Failure);

/** There is one at a time. It outlives the sheet or the screen on which it began. */
export const galleryDownloadAtom = atom<GalleryDownload>({ state: 'idle' });

/** What the ticked tiles stand for. */
export type Selected = Extract<Grouping, 'all' | 'months' | 'years' | 'sites'>;

interface Request {
  ids?: string[];
  /** "YYYY-MM-DD" */
  days?: string[];
  sites?: string[];
}

export function requestOf(attachments: readonly GalleryAttachment[], selected: Selected): Request {
  switch (selected) {
    case 'months':
      // By this phone's calendar, as the tiles say.
      return {
        days: attachments.flatMap(({ submittedDate }) =>
          submittedDate ? [dayjs(submittedDate).format('YYYY-MM-DD')] : [],
        ),
      };
    case 'sites':
      return { sites: attachments.map(({ siteID }) => siteID).filter(Boolean) };
    default:
      return { ids: attachments.map(({ id }) => id) };
  }
}

/** In bytes; 0 when it isn't known. A day or a site has no size: its first picture's says nothing. */
const sizeOf = (attachments: readonly GalleryAttachment[], selected: Selected) =>
  selected === 'all' ? attachments.reduce((sum, { fileSize }) => sum + (fileSize ?? 0), 0) : 0;

export function isBeyondLimits(attachments: readonly GalleryAttachment[], selected: Selected): boolean {
  return selected === 'years' || attachments.length > MOST_ITEMS || sizeOf(attachments, selected) > MOST_BYTES;
}

/** The first whose words stand in a reason that the server gives for no token. */
const reasons: [DownloadFailureText, RegExp][] = [
  ['networkError', /network|internet/i],
  ['storageError', /storage|permission/i],
  ['zipError', /zip|process/i],
  ['authError', /auth|session/i],
];

export function failureOf(error: unknown): Failure {
  if (error instanceof DownloadError) {
    if (error.reason) return { text: error.reason };
    const isSessionOver = error.status === 401 || error.status === 403;
    return {
      reason: {
        network: 'networkError',
        storage: 'storageError',
        archive: 'zipError',
        refused: isSessionOver ? 'authError' : 'genericError',
      }[error.failure] as DownloadFailureText,
    };
  }
  if (error instanceof Error && error.cause instanceof NoAnswerError) return { reason: 'networkError' };
  return { reason: reasons.find(([, words]) => words.test(String(error)))?.[0] ?? 'genericError' };
}

/** Asks the service for an archive of these, and puts them where the person finds them. */
export async function downloadBulkAttachmentGallery(request: Request, size: number): Promise<void> {
  const show = (download: GalleryDownload) => rootStateStore.set(galleryDownloadAtom, download);
  show({ state: 'zipping' });
  const authorization = await authApiRepository.getJwtToken();
  await downloads.save({
    address: `${envConfig.galleryDownloadWorkerUrl}?${queryText(request)}`,
    headers: { authorization },
    name: `${dayjs().format('YYYY-MM-DD_HH-mm-ss')}.zip`,
    isArchive: true,
    onProgress(received, total = size) {
      // An archive is a little larger than what it holds.
      const progress = total > 0 ? Math.min(100, Math.floor((received / total) * 100)) : undefined;
      show({ state: 'downloading', progress });
    },
  });
}

export function useGalleryDownload() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const setDownload = useSetAtom(galleryDownloadAtom);

  return {
    /** Tells whether it has begun. What becomes of it, `GalleryDownloadDialog` says. */
    start(attachments: readonly GalleryAttachment[], selected: Selected): boolean {
      const { state } = rootStateStore.get(galleryDownloadAtom);
      if (state === 'zipping' || state === 'downloading' || attachments.length === 0) return false;
      if (isBeyondLimits(attachments, selected)) {
        setDownload({ state: 'failed', reason: 'downloadLimitExceeded' });
        return false;
      }
      downloadBulkAttachmentGallery(requestOf(attachments, selected), sizeOf(attachments, selected)).then(
        () => {
          setDownload({ state: 'idle' });
          toast.show(LL.gallery.downloadSuccessful(), {
            message: LL.gallery.downloadSuccessfulDesc(),
            preset: 'success',
          });
        },
        (error: unknown) => {
          observabilitySentry.logError(error);
          setDownload({ state: 'failed', ...failureOf(error) });
        },
      );
      return true;
    },
  };
}

export const useCloseDownload = () => {
  const setDownload = useSetAtom(galleryDownloadAtom);
  return () => setDownload({ state: 'idle' });
};
