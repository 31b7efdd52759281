import { Image } from 'expo-image';
import Play from 'lucide-react-native/icons/play';
import VideoOff from 'lucide-react-native/icons/video-off';
import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { VideoPlayer } from '@/features/attachments/video-player';
import { type GalleryAttachment, getGalleryThumbnailUrl, getVideoUrl } from '@/features/gallery/data/attachments';
import { color, YStack } from '@/ui';
import { Pressable } from '@/ui/pressable';

const POSTER_SIZE = 100;
const MOST_RENEWALS = 3;

interface Props {
  attachment: GalleryAttachment;
  label: string;
  /** Its address doesn't play: gets a new one. */
  onExpired: () => void;
}

/** A picture of the video until somebody wants to see it. */
export function AttachmentVideo({ attachment, label, onExpired }: Props) {
  const [isPlaying, setIsPlaying] = useState(false);
  const [failures, setFailures] = useState({ address: '', count: 0 });
  const address = attachment.signedUrl || getVideoUrl(attachment);

  if (failures.count > MOST_RENEWALS || (failures.count > 0 && failures.address === address && !attachment.signedUrl)) {
    return (
      <YStack f={1} ai="center" jc="center" role="img" aria-label={label}>
        <VideoOff size={48} color={color.shade0} />
      </YStack>
    );
  }
  if (isPlaying) {
    const renew = () => {
      setFailures(({ count }) => ({ address, count: count + 1 }));
      onExpired();
    };
    return <VideoPlayer key={`${address} ${failures.count}`} uri={address} onLoadFailed={renew} />;
  }
  return (
    <Pressable f={1} aria-label={label} onPress={() => setIsPlaying(true)}>
      <Image
        source={getGalleryThumbnailUrl(attachment, POSTER_SIZE)}
        contentFit="contain"
        style={StyleSheet.absoluteFill}
      />
      <YStack pos="relative" p="$tw3" br={100} bg="rgba(0, 0, 0, 0.45)">
        <Play size={32} color={color.shade0} fill={color.shade0} />
      </YStack>
    </Pressable>
  );
}
