import { useEffect, useState } from 'react';

import { files } from '@/platform/files';
import { RefusalError } from '@/services/api/refusal-error';
import { queryOptions, useQuery } from '@/services/query/queries';
import { queryClient } from '@/services/query/query-client';

import { attachmentRepository } from './attachment-repository';
import { getPathOnPhone, isLocalFileExist } from './local-files';
import { getLocalPath, isReferenceKey, isStoragePath, isStoredPath } from './stored-paths';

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
/** Milliseconds until one that couldn't be had is tried again, and twice as many after each further failure. */
const PAUSE = 15_000;

interface Failures {
  path: string;
  count: number;
  /** Nothing is under way any more. */
  isGivenUp?: boolean;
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
  const isSigned = directAddress === null && [isStoredPath, isStoragePath, isReferenceKey].some((is) => is(path));
  const { data, isFetching, error, refetch } = useQuery({ ...signedAddress(path), enabled: isSigned });
  const [failures, setFailures] = useState<Failures>({ path, count: 0 });
  const {
    count,
    isGivenUp = false,
    directAddress: brokenAddress,
  }: Failures = failures.path === path ? failures : { path, count: 0 };

  const onLoadFailed = () => {
    const isLast = count >= MOST_RENEWALS;
    setFailures({ path, count: count + 1, isGivenUp: isLast, directAddress });
    // The file may have moved with its report.
    if (!isSigned) void findAgain();
    else if (!isLast) void refetch();
  };

  const isMissing = isSigned
    ? !isFetching && (error !== null || isGivenUp)
    : directAddress === null || (directAddress !== undefined && directAddress === brokenAddress);
  // The line or the server may be better then. What is on the phone stays as it is.
  const isTriedAgain = isMissing && (isSigned ? !(error instanceof RefusalError) : /^https?:/.test(path));
  useEffect(() => {
    if (!isTriedAgain) return;
    const tryAgain = () => {
      setFailures({ path, count });
      if (isSigned) void refetch();
    };
    const timer = setTimeout(tryAgain, PAUSE * 2 ** Math.max(0, count - MOST_RENEWALS - 1));
    return () => clearTimeout(timer);
  }, [isTriedAgain, isSigned, path, count, refetch]);

  if (isMissing) return { state: 'missing', onLoadFailed };
  // While a new one is on its way the old one goes, so that a view loads again even if both are the same.
  const address = isSigned && isFetching ? undefined : (directAddress ?? data);
  return address ? { state: 'ready', address, onLoadFailed } : { state: 'loading', onLoadFailed };
}
