/*
 * Asks the server for pages of the gallery, for one attachment and for the matches of a search.
 * The request becomes a query text that is put into the path itself, and the data is taken out of
 * the reply. A reply without data is thrown as an error, so the queries that call this fail
 * instead of holding nothing.
 */
import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { pathSegment } from '@/services/api/path-segment';

import { type GalleryAttachment } from './attachments';
import { type GalleryFilter } from './gallery-params';

const GALLERY = '/v1.0/gallery/gallery';

export const galleryEndpoint = {
  GET_FILTERED_GALLERY: `${GALLERY}/filter`,
  GET_GALLERY_BASE_ROUTE: (attachmentId: string) => `${GALLERY}/${pathSegment(attachmentId)}`,
  GET_GALLERY_SEARCH: `${GALLERY}/search`,
};

/** How the library is grouped; the last three are those of a search. */
export type Grouping = 'all' | 'days' | 'months' | 'years' | 'sites' | 'questions' | 'categories' | 'issueID';

/**
 * It is also a part of the query keys, so a change in one of its fields makes another list.
 */
export interface GalleryRequest extends GalleryFilter {
  groupBy: Grouping;
  search?: string;
}

export interface GalleryPage {
  /** Without a grouping a list, otherwise lists by what they have in common. */
  results?: GalleryAttachment[] | Record<string, GalleryAttachment[]>;
  /**
   * If it is absent, the paging takes it for 1. With 3, page 2 is followed by page 3, and page 3
   * by none.
   */
  totalPages?: number;
}

export interface GallerySearchReply {
  questionMatches?: GalleryAttachment[];
  questionMatchCount?: number;
  categoryMatches?: GalleryAttachment[];
  categoryMatchCount?: number;
  issueMatches?: GalleryAttachment[];
  issueMatchCount?: number;
}

/**
 * encodeURIComponent leaves these five signs as they are, so they are written by their code: "("
 * is 40, which gives "%28".
 */
const encode = (text: unknown) =>
  encodeURIComponent(String(text)).replace(/[!'()*]/g, (sign) => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`);

/** "deptIDs[0]=a&deptIDs[1]=b&page=1": by name, without what is absent. */
export function queryText(record: object): string {
  // Sorting makes the text the same whatever order the fields were set in. The parts of a list
  // keep their own order, as their index is written out.
  return Object.entries(record)
    .sort(([one], [other]) => (one < other ? -1 : 1))
    .flatMap(([name, value]): string[] => {
      if (value === undefined) return [];
      // Null leaves the bare name, without "=". A list without parts adds nothing at all.
      if (value === null) return [encode(name)];
      if (Array.isArray(value)) return value.map((part, index) => `${encode(name)}[${index}]=${encode(part)}`);
      return [`${encode(name)}=${encode(value)}`];
    })
    .join('&');
}

/** A refusal is thrown with the server's reason. */
export class GalleryRepository {
  async getFilteredGallery(query: GalleryRequest & { page: number; limit: number }): Promise<GalleryPage> {
    const path = `${galleryEndpoint.GET_FILTERED_GALLERY}?${queryText(query)}`;
    const page = dataOf(await apiClient.client.get<GalleryPage>(path));
    if (!page) throw new Error('The reply holds no attachments');
    return page;
  }

  async getAttachmentDetail(attachmentId: string): Promise<GalleryAttachment> {
    const path = galleryEndpoint.GET_GALLERY_BASE_ROUTE(attachmentId);
    const attachment = dataOf(await apiClient.client.get<GalleryAttachment>(path));
    if (!attachment) throw new Error('The reply holds no attachment');
    return attachment;
  }

  /**
   * The signal comes from the query, which aborts it once the reply is no longer wanted. The
   * second argument stays undefined because the path has the query text already.
   */
  async getGallerySearch(query: GalleryRequest, signal: AbortSignal): Promise<GallerySearchReply> {
    const path = `${galleryEndpoint.GET_GALLERY_SEARCH}?${queryText(query)}`;
    const reply = dataOf(await apiClient.client.get<GallerySearchReply>(path, undefined, { signal }));
    if (!reply) throw new Error('The reply holds no matches');
    return reply;
  }
}

export const galleryRepository = new GalleryRepository();
