import { useState } from 'react';

import { files } from '@/platform/files';
import { queryOptions, useQuery } from '@/services/query/queries';
import { queryClient } from '@/services/query/query-client';

import { attachmentRepository } from './attachment-repository';
import { getPathOnPhone, isLocalFileExist } from './local-files';
import { getLocalPath, isStoragePath, isStoredPath } from './stored-paths';

/** One that needs no request: on the phone, or what some records hold, a whole web address. */
async function findDirectAddress(path: string): Promise<string | null> {
  if (/^https?:/.test(path)) return path;
  if (isStoragePath(path)) return null;
  const localPath = getLocalPath(path);
  return (await isLocalFileExist(localPath)) ? files.uri(getPathOnPhone(localPath)) : null;
}

const SIGNED_ADDRESS = 'signed-address';
/** They are stored together with each change, and nobody looks at the old ones again. */
const KEPT_ADDRESSES = 200;

function forgetOldAddresses(): void {
  const all = queryClient.getQueryCache().findAll({ queryKey: [SIGNED_ADDRESS], type: 'inactive' });
  const newestFirst = all.sort((one, other) => other.state.dataUpdatedAt - one.state.dataUpdatedAt);
  newestFirst.slice(KEPT_ADDRESSES).forEach(({ queryKey }) => queryClient.removeQueries({ queryKey, exact: true }));
}

/** The storage's client is loaded by those who need it. */
async function findInStorage(path: string): Promise<string> {
  const { getDownloadAddress } = await import('./cloud-storage');
  return getDownloadAddress(path);
}

/** Asked for once, and there again after a restart. */
const signedAddress = (path: string) =>
  queryOptions({
    queryKey: [SIGNED_ADDRESS, path],
    queryFn: async () => {
      const address = isStoragePath(path)
        ? await findInStorage(path)
        : (await attachmentRepository.getAttachmentSignedUrl({ filePath: path }))?.signedURL;
      if (!address) throw new Error('The file has no address');
      forgetOldAddresses();
      return address;
    },
    staleTime: Infinity,
    meta: { persist: true },
  });

const MOST_RENEWALS = 3;

interface Failures {
  path: string;
  count: number;
  /** The one that couldn't be read. */
  directAddress?: string | null;
}

export type AttachmentAddress = { state: 'loading' | 'missing' } | { state: 'ready'; address: string };

/**
 * An address from which a picture, a player or a download can read an attachment: the file on the phone, or a signed one.
 * Those end: whoever finds that the address doesn't load calls `onLoadFailed`, and gets a new one.
 */
export function useAttachmentAddress(path: string): AttachmentAddress & { onLoadFailed(): void } {
  const { data: directAddress, refetch: findAgain } = useQuery({
    queryKey: ['direct-address', path],
    queryFn: () => findDirectAddress(path),
    networkMode: 'always',
    staleTime: Infinity,
    gcTime: 0,
  });
  const isSigned = directAddress === null && (isStoredPath(path) || isStoragePath(path));
  const { data, isFetching, isError, refetch } = useQuery({ ...signedAddress(path), enabled: isSigned });
  const [failures, setFailures] = useState<Failures>({ path, count: 0 });
  const { count, directAddress: brokenAddress } = failures.path === path ? failures : { count: 0 };

  const onLoadFailed = () => {
    setFailures({ path, count: count + 1, directAddress });
    // The file may have moved with its report.
    if (!isSigned) void findAgain();
    else if (count < MOST_RENEWALS) void refetch();
  };

  if (directAddress === undefined) return { state: 'loading', onLoadFailed };
  if (directAddress) {
    return directAddress === brokenAddress
      ? { state: 'missing', onLoadFailed }
      : { state: 'ready', address: directAddress, onLoadFailed };
  }
  if (!isSigned || (isError && !isFetching) || count > MOST_RENEWALS) return { state: 'missing', onLoadFailed };
  // While a new one is on its way the old one goes, so that a view loads again even if both are the same.
  return data && !isFetching ? { state: 'ready', address: data, onLoadFailed } : { state: 'loading', onLoadFailed };
}
