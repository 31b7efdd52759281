import { useRoute } from 'expo-router';
import { useMemo } from 'react';

import { useQuery } from '@/services/query/queries';
import { usePagedQuery } from '@/services/query/use-paged-query';

import { type GalleryAttachment } from './attachments';
import { type GalleryPage, galleryRepository, type GalleryRequest } from './gallery-repository';

export const galleryQueryKey = {
  /** Each opening of a screen begins anew, and finds its pages again after other screens have lain over it. */
  GET_FILTERED_GALLERY: (opening: string, request: GalleryRequest) => ['gallery', opening, request] as const,
  GET_GALLERY_SEARCH: (request: GalleryRequest) => ['gallery-search', request] as const,
  GET_ATTACHMENT: (attachmentId: string) => ['gallery-attachment', attachmentId] as const,
};

const PAGE_SIZE = 30;

export interface AttachmentGroup {
  /** What they have in common, as the server writes it; "" for all of them. */
  key: string;
  attachments: GalleryAttachment[];
}

/** A group goes on where the page before it ended. While people page, new attachments push old ones to the next page. */
export function joinPages(pages: readonly GalleryPage[]): AttachmentGroup[] {
  const groups = new Map<string, Map<string, GalleryAttachment>>();
  for (const { results = [] } of pages) {
    for (const [key, attachments] of Object.entries(Array.isArray(results) ? { '': results } : results)) {
      const group = groups.get(key) ?? new Map<string, GalleryAttachment>();
      groups.set(key, group);
      for (const attachment of attachments) if (!group.has(attachment.id)) group.set(attachment.id, attachment);
    }
  }
  return Array.from(groups, ([key, attachments]) => ({ key, attachments: [...attachments.values()] }));
}

/** The attachments that this request finds. */
export function useGalleryQuery(request: GalleryRequest) {
  const queryKey = galleryQueryKey.GET_FILTERED_GALLERY(useRoute().key, request);
  const { query, restart } = usePagedQuery({
    queryKey,
    fetchPage: (page) => galleryRepository.getFilteredGallery({ ...request, page, limit: PAGE_SIZE }),
    getNextPage: ({ totalPages = 1 }, _pages, page) => (page < totalPages ? page + 1 : undefined),
    join: joinPages,
  });
  return { query, restart, subject: JSON.stringify(queryKey) };
}

export type GalleryQuery = ReturnType<typeof useGalleryQuery>;

/** One attachment. What a list already knows of it needs no request; `refetch` gets addresses that hold again. */
export function useAttachmentDetailQuery(attachmentId: string, known: readonly GalleryAttachment[]) {
  return useQuery({
    queryKey: galleryQueryKey.GET_ATTACHMENT(attachmentId),
    queryFn: () => galleryRepository.getAttachmentDetail(attachmentId),
    initialData: useMemo(() => known.find(({ id }) => id === attachmentId), [known, attachmentId]),
    staleTime: Infinity,
    gcTime: 0,
  });
}

export function useGallerySearchQuery(request: GalleryRequest) {
  return useQuery({
    queryKey: galleryQueryKey.GET_GALLERY_SEARCH(request),
    queryFn: ({ signal }) => galleryRepository.getGallerySearch(request, signal),
    enabled: Boolean(request.search),
  });
}
