/*
 * Shows a still picture of a video and swaps it for the player on press. When the player can't
 * load its address, the caller is asked for a new one, and a count of failures decides between
 * waiting, playing again and giving up. After too many failures the picture comes back with a way
 * to retry.
 */
import { Image } from 'expo-image';
import Play from 'lucide-react-native/icons/play';
import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { LoadFailed } from '@/features/attachments/load-failed';
import { VideoPlayer } from '@/features/attachments/video-player';
import { type GalleryAttachment, getGalleryThumbnailUrl, getVideoUrl } from '@/features/gallery/data/attachments';
import { color, Spinner, YStack } from '@/ui';
import { Pressable } from '@/ui/pressable';

const POSTER_SIZE = 100;
const MOST_RENEWALS = 3;

interface Props {
  attachment: GalleryAttachment;
  label: string;
  /** Its address didn't play, and a new one is on its way. */
  isRenewing: boolean;
  onExpired: () => void;
}

/** A picture of the video until somebody wants to see it. */
export function AttachmentVideo({ attachment, label, isRenewing, onExpired }: Props) {
  const [isPlaying, setIsPlaying] = useState(false);
  const [failures, setFailures] = useState(0);
  // Failures 1 to 3 ask for a new address; the fourth asks for none and ends the attempts.
  const hasFailed = failures > MOST_RENEWALS;

  if (isPlaying && !hasFailed) {
    // The old address would only fail again.
    if (failures > 0 && isRenewing) return <Spinner f={1} size="large" color="$shade0" />;
    const renew = () => {
      setFailures(failures + 1);
      if (failures < MOST_RENEWALS) onExpired();
    };
    // A new key after a failure mounts a fresh player, even if the address came back unchanged.
    return <VideoPlayer key={failures} uri={attachment.signedUrl || getVideoUrl(attachment)} onLoadFailed={renew} />;
  }
  const play = () => {
    if (hasFailed) onExpired();
    // A retry starts at 1, not 0, so that the spinner stands in while the address is renewed.
    setFailures(hasFailed ? 1 : 0);
    setIsPlaying(true);
  };
  return (
    <>
      <Pressable f={1} aria-label={label} onPress={play}>
        <Image
          source={getGalleryThumbnailUrl(attachment, POSTER_SIZE)}
          contentFit="contain"
          style={StyleSheet.absoluteFill}
        />
        <YStack pos="relative" p="$tw3" br={100} bg="rgba(0, 0, 0, 0.45)">
          <Play size={32} color={color.shade0} fill={color.shade0} />
        </YStack>
      </Pressable>
      {hasFailed && <LoadFailed onRetry={play} />}
    </>
  );
}
