import { type Kind, type RepositoryItemOperations, type RepositoryListEnum } from '@/domain/file-repository';
import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { type CallOptions } from '@/services/api/http-client';
import { RefusalError } from '@/services/api/refusal-error';
import { withRequestID } from '@/services/api/request-id';
import { ServerError } from '@/services/api/server-error';
import { type SendableFile } from '@/services/files/upload-attachment';
import { queryWithLists } from '@/services/text';

export const FILE_REPO_API_URL = '/v1.0/file-repo';

export const repositoryEndpoint = {
  BASE_URL: FILE_REPO_API_URL,
  GET_REPOSITORY_ITEMS: (query: object) => `${FILE_REPO_API_URL}?${queryWithLists(query)}`,
  GET_REPOSITORY_FOLDER_LIST: `${FILE_REPO_API_URL}/folders`,
  CREATE_REPOSITORY_USER: `${FILE_REPO_API_URL}/user`,
  DOWNLOAD: `${FILE_REPO_API_URL}/download`,
  GET_REPO_OVERALL_USAGE: (organizationID: string) =>
    `${FILE_REPO_API_URL}/tracker/${encodeURIComponent(organizationID)}`,
  GET_REPOSITORY_STORAGE_DETAILS: `${FILE_REPO_API_URL}/user/all`,
  GET_UPLOAD_URL: `${FILE_REPO_API_URL}/resumableSignedUploadURL`,
};

/** A file or a folder: what the app reads of it. */
export interface RepositoryEntity {
  entityID: string;
  name: string;
  kind: Kind;
  mimeType?: string;
  /** Bytes; of a folder, all that it holds. */
  size?: number;
  /** The address of a file. It ends after some time. */
  signedURL?: string;
  /** The name of whoever made it. */
  owner?: string;
  isStarred?: boolean;
  isSharedWithMe?: boolean;
  sharedUsers?: string[];
  lastModified?: string;
  updatedAt?: string;
}

/** Part of a list that is grouped by days. */
export interface RepositoryDateGroup {
  date?: string;
  entities: RepositoryEntity[];
}

export interface RepositoryItemsPage {
  docs?: (RepositoryEntity | RepositoryDateGroup)[];
  folders?: RepositoryEntity[];
  /** The folder that was listed. */
  folderInfo?: { name?: string };
  page?: number | string;
  totalPages?: number;
}

export interface RepositoryQuery {
  list: RepositoryListEnum;
  page: number;
  sortBy: string;
  sortType: 'asc' | 'desc';
  parentID?: string;
  qSearch?: string;
  qFileType?: string[];
  qUser?: string[];
  qStartDate?: string;
  qEndDate?: string;
}

export interface RepositoryChange {
  operation: RepositoryItemOperations;
  entityIDs: string[];
  /** The new one, of something that is renamed. */
  name?: string;
  /** All with whom something is shared from now on. */
  sharedUserIDs?: string[];
  /** The folder to which something is moved; empty for the top. */
  parentID?: string;
}

export interface OverallUsage {
  totalUsedStorageGB?: number;
  totalAllowedStorageGB?: number;
  /** In MB, by kind of content, in the order in which they are shown. */
  allocationPerEntity?: Record<string, number>;
}

export interface PersonalUsage {
  displayName?: string;
  usedStorageGB?: number;
}

/** Each refusal is thrown with the server's reason. */
export class RepositoryRepository {
  /** The server makes a person's account only when it is asked to. Until then it answers no list, with whatever status. */
  async getRepositoryItems(query: RepositoryQuery): Promise<RepositoryItemsPage> {
    const path = repositoryEndpoint.GET_REPOSITORY_ITEMS(query);
    const ask = async () => dataOf(await apiClient.client.get<RepositoryItemsPage>(path)) ?? {};
    try {
      return await ask();
    } catch (error) {
      if (!(error instanceof RefusalError || error instanceof ServerError)) throw error;
    }
    dataOf(await apiClient.client.post(repositoryEndpoint.CREATE_REPOSITORY_USER));
    return ask();
  }

  async createFolder(name: string, parentID: string, requestID: string) {
    const body = { entityInfo: { [name]: {} }, parentID };
    const { BASE_URL } = repositoryEndpoint;
    return dataOf(await apiClient.client.post<RepositoryEntity[]>(BASE_URL, body, withRequestID(requestID))) ?? [];
  }

  /** An address that takes the file in pieces. */
  async getUploadURL(query: { fileName: string; fileType: string; fileSize: number; storageReferenceID: string }) {
    const addresses = dataOf(
      await apiClient.client.get<Record<string, string>>(repositoryEndpoint.GET_UPLOAD_URL, query),
    );
    const address = addresses?.[query.fileName];
    if (!address) throw new ServerError(200, undefined);
    return address;
  }

  /** Makes the entry of a file whose pieces have arrived. Asked again, the server answers with the entry that it has. */
  async createFile({ name, type, size }: Omit<SendableFile, 'path'>, storageReferenceID: string, parentID: string) {
    const entityInfo = { [name]: { size, isFile: true, mimeType: type, isUploaded: true, storageReferenceID } };
    const reply = await apiClient.client.post<RepositoryEntity[]>(repositoryEndpoint.BASE_URL, {
      entityInfo,
      parentID,
    });
    return dataOf(reply) ?? [];
  }

  /** All of the entries are changed, or none. */
  async updateRepositoryItem(change: RepositoryChange, options?: CallOptions) {
    dataOf(await apiClient.client.put(repositoryEndpoint.BASE_URL, change, options));
  }

  async getRepositoryFolderList() {
    const { GET_REPOSITORY_FOLDER_LIST } = repositoryEndpoint;
    return dataOf(await apiClient.client.get<{ entityID: string; name: string }[]>(GET_REPOSITORY_FOLDER_LIST)) ?? [];
  }

  /** The address of an archive with all of these. */
  async getDownloadURL(entityIDs: readonly string[]): Promise<string> {
    const reply = await apiClient.client.post<{ downloadURL?: string }>(repositoryEndpoint.DOWNLOAD, { entityIDs });
    const address = dataOf(reply)?.downloadURL;
    if (!address) throw new ServerError(reply.status, undefined);
    return address;
  }

  async getRepoOverallUsage(organizationID: string): Promise<OverallUsage> {
    return (
      dataOf(await apiClient.client.get<OverallUsage>(repositoryEndpoint.GET_REPO_OVERALL_USAGE(organizationID))) ?? {}
    );
  }

  /** The people who use most come first. */
  async getRepositoryStorageDetails(): Promise<PersonalUsage[]> {
    const query = { limit: 100, page: 1, sortBy: 'usedStorage', sortType: 'desc' };
    const reply = await apiClient.client.get<{ docs?: PersonalUsage[] }>(
      repositoryEndpoint.GET_REPOSITORY_STORAGE_DETAILS,
      query,
    );
    return dataOf(reply)?.docs ?? [];
  }
}

export const repositoryRepository = new RepositoryRepository();
