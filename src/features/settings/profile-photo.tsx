/*
 * Shows the person's picture and lets a press replace it. The press opens a sheet with two
 * sources, camera and gallery, and one state value says which step is showing, so the choice and
 * the camera are never both asked to be open. Either source ends by handing the uri of one image
 * to the profile mutation.
 */
import Camera from 'lucide-react-native/icons/camera';
import Images from 'lucide-react-native/icons/images';
import { type ReactElement, useEffect, useState } from 'react';

import { useTellNotTaken } from '@/features/attachments/use-tell-not-taken';
import { CameraSheet, loadFileSheets } from '@/features/camera/late-sheets';
import { ProfilePicture } from '@/features/home/profile-picture';
import { useI18nContext } from '@/i18n/i18n-context';
import { fetchAhead } from '@/platform/fetch-ahead';
import { filePickers } from '@/platform/file-pickers';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { ListItem } from '@/ui';
import { Pressable } from '@/ui/pressable';
import { TitledSheet } from '@/ui/titled-sheet';

import { useProfilePictureMutation } from './profile-mutations';

/** English in every language. */
const CHANGE = 'Change Profile Picture';

/** The person's photo, which a press changes. */
export function ProfilePhoto() {
  const { LL } = useI18nContext();
  const { runWithConnectivityCheck } = useConnectivity();
  const { mutate: change } = useProfilePictureMutation();
  const tellNotTaken = useTellNotTaken();
  const [open, setOpen] = useState<'choice' | 'camera'>();
  // Asked for on mount, before any press, because the camera sheet is loaded late. What fetchAhead
  // returns becomes the effect's clean-up.
  useEffect(() => fetchAhead(loadFileSheets), []);

  const pick = async () => {
    try {
      // With a limit of 1 only the first entry matters. An empty list leaves it undefined, and the
      // photo stays as it is.
      const [picked] = await filePickers.pickMedia({ kinds: ['images'], limit: 1 });
      if (picked) change(picked.uri);
    } catch (error) {
      tellNotTaken(error);
    }
    // Reached after a pick, an empty pick and a failure alike, so the choice closes in each case.
    setOpen(undefined);
  };

  return (
    <>
      <Pressable p={0} br={24} aria-label={CHANGE} onPress={runWithConnectivityCheck(() => setOpen('choice'))}>
        <ProfilePicture size={48} />
      </Pressable>
      <TitledSheet title={CHANGE} isOpen={open === 'choice'} onClose={() => setOpen(undefined)} isPullable pb="$tw4">
        <Source icon={<Camera />} label={LL.media.camera()} onPress={() => setOpen('camera')} />
        <Source icon={<Images />} label={LL.media.gallery()} onPress={() => void pick()} />
      </TitledSheet>
      {open === 'camera' && (
        <CameraSheet mode="photo" side="front" onClose={() => setOpen(undefined)} onUse={({ uri }) => change(uri)} />
      )}
    </>
  );
}

function Source({ icon, label, onPress }: { icon: ReactElement; label: string; onPress: () => void }) {
  return (
    <ListItem px="$tw4" py="$tw3" gap="$tw3" onPress={onPress}>
      {icon}
      <ListItem.Text>{label}</ListItem.Text>
    </ListItem>
  );
}
