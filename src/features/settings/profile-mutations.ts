import { useEffect, useRef } from 'react';

import { currentLL } from '@/i18n/i18n-context';
import { files } from '@/platform/files';
import { compressImage } from '@/services/files/attachment-intake';
import { moveTo } from '@/services/files/local-files';
import { MediaQualityMap } from '@/services/files/media-quality';
import { uploadAttachment } from '@/services/files/upload-attachment';
import { useMutation } from '@/services/query/queries';
import { sendBehind } from '@/services/query/send-behind';
import { changeFailure, getProfile, profileScope } from '@/services/users/profile-change';
import { profilePictureKey } from '@/services/users/profile-picture';
import { changeAuthedUser, refetchAuthedUser } from '@/services/users/signed-in-user';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { type DownloadModeUpdate } from '@/services/users/user-repository';
import { userUsecase } from '@/services/users/user-usecase';

// The cached record of the person holds only what the server has accepted. Until then, the rows show what is on its way.
// None of it waits in offline mode, where nobody would know of it.

export function useTipsTrick() {
  const { data: user } = useAuthedUser();
  const { mutate, isPending, variables } = useMutation({
    scope: profileScope,
    networkMode: 'always',
    mutationFn: async (enableTips: boolean) => {
      if (!user) return;
      const { whatsappAdvanceNotification, whatsappNumber } = user;
      await userUsecase.updateUser({
        ...getProfile(user),
        enableTips,
        whatsappAdvanceNotification: Boolean(whatsappAdvanceNotification),
        whatsappNumber: whatsappNumber || '-',
      });
      changeAuthedUser({ enableTips });
    },
    onSettled: () => void refetchAuthedUser(),
    meta: changeFailure(),
  });
  return { isEnabled: isPending ? variables : user?.enableTips === true, enable: mutate };
}

type DownloadMode = DownloadModeUpdate['downloadModes'];

/** Milliseconds. The back end may need a moment until its record has the new mode. */
const REREAD_MS = 5_000;

async function saveDownloadMode(downloadModes: DownloadMode) {
  await userUsecase.updateDownloadMode({ downloadModes });
  changeAuthedUser({ downloadModes });
  setTimeout(() => void refetchAuthedUser(), REREAD_MS);
}

export function useDownloadMode() {
  const { data: user } = useAuthedUser();
  const { mutate, isPending, variables } = useMutation({
    networkMode: 'always',
    mutationFn: saveDownloadMode,
    meta: changeFailure(),
  });

  const isUnset = user !== undefined && user.downloadModes !== 'auto' && user.downloadModes !== 'manual';
  const hasTried = useRef(false);
  useEffect(() => {
    if (!isUnset || hasTried.current) return;
    hasTried.current = true;
    void sendBehind(() => saveDownloadMode('manual'), { skipGlobalError: true });
  }, [isUnset]);

  /** Without a choice, nothing is downloaded by itself. */
  const stored: DownloadMode = user?.downloadModes === 'auto' ? 'auto' : 'manual';
  return { mode: isPending ? variables : stored, choose: mutate };
}

async function makePhoto(address: string): Promise<string> {
  try {
    return await compressImage(address, MediaQualityMap.medium);
  } catch (cause) {
    // The platform's own reason is a technical one, in English.
    throw new Error(currentLL().inventory.review.attachmentValidation.photoFileMissing(), { cause });
  }
}

async function uploadAndSetProfilePicture(address: string): Promise<string | undefined> {
  const path = await moveTo('profile-photo', await makePhoto(address));
  try {
    const { referenceKey } = await uploadAttachment({ path, name: 'profile-photo.jpg', type: 'image/jpeg' });
    return await userUsecase.setProfilePicture(referenceKey);
  } finally {
    // What can't be removed is cleared away later, like every picture that lies in no folder.
    await files.remove(path).catch(() => undefined);
  }
}

/** Takes the temporary address of a picture. */
export function useProfilePictureMutation() {
  return useMutation({
    mutationKey: profilePictureKey,
    scope: { id: 'profile-photo' },
    networkMode: 'always',
    mutationFn: async (address: string) => {
      const photoURL = await uploadAndSetProfilePicture(address);
      if (photoURL) changeAuthedUser({ photoURL });
      // The new photo is shown until its address is known.
      else await refetchAuthedUser();
    },
    onSettled: (_result, _error, address) => {
      files.discard(address);
      void refetchAuthedUser();
    },
    meta: changeFailure(),
  });
}
