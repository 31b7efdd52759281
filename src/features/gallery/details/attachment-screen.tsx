import { useAtomValue } from 'jotai';
import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { type ReactElement, useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { ZoomablePicture } from '@/features/attachments/zoomable-picture';
import { ListNotice } from '@/features/filtering/list-notice';
import {
  type GalleryAttachment,
  getGalleryImagelUrl,
  getGalleryThumbnailUrl,
  isVideo,
} from '@/features/gallery/data/attachments';
import { useAttachmentDetailQuery } from '@/features/gallery/data/gallery-queries';
import { attachmentListAtom } from '@/features/gallery/data/gallery-state';
import { GalleryDownloadDialog } from '@/features/gallery/download/gallery-download-dialog';
import { useGalleryThumbnailTiles } from '@/features/gallery/grid/tile-size';
import { useTileLabel } from '@/features/gallery/grid/use-tile-label';
import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { useListState } from '@/services/query/list-state';
import { color, Screen, YStack } from '@/ui';
import { Pressable } from '@/ui/pressable';

import { AttachmentDetails } from './attachment-details';
import { AttachmentVideo } from './attachment-video';

/** One photo or video as large as the screen, with those before and after it in the list where it was pressed. */
export function AttachmentScreen() {
  const { LL } = useI18nContext();
  const { query: address, back } = useRouter();
  const { top } = useSafeAreaInsets();
  const opened = [address.attachmentId ?? ''].flat()[0] ?? '';
  const list = useAtomValue(attachmentListAtom);
  const [attachmentId, setAttachmentId] = useState(opened);
  const [isOpen, setIsOpen] = useState(false);
  const query = useAttachmentDetailQuery(attachmentId, list);
  const state = useListState(query);
  const place = list.findIndex(({ id }) => id === attachmentId);
  const [previous, next] = place < 0 ? [] : [list[place - 1], list[place + 1]];

  return (
    <Screen maw="100%">
      <YStack f={isOpen ? 1 : 92} minHeight={0} pos="relative" bg="$neutralGray900">
        {query.data ? (
          // What an arrow leads to is there before it is pressed.
          [previous, query.data, next].map(
            (one) =>
              one && (
                <Media
                  key={one.id}
                  attachment={one}
                  isShown={one.id === attachmentId}
                  isOpen={isOpen}
                  refetch={() => void query.refetch()}
                />
              ),
          )
        ) : (
          <YStack f={1} jc="center" bg="$shade0">
            <ListNotice state={state} error={query.error} onRetry={() => void query.refetch()} />
          </YStack>
        )}
        <RoundButton
          label={LL.common.back()}
          icon={<ArrowLeft size={24} color={color.shade0} />}
          place={{ top: top + 12, left: 12 }}
          onPress={back}
        />
        {previous && (
          <RoundButton
            label={LL.common.previous()}
            icon={<ChevronLeft size={28} color={color.shade0} />}
            place={{ top: '50%', left: 8 }}
            onPress={() => setAttachmentId(previous.id)}
          />
        )}
        {next && (
          <RoundButton
            label={LL.common.next()}
            icon={<ChevronRight size={28} color={color.shade0} />}
            place={{ top: '50%', right: 8 }}
            onPress={() => setAttachmentId(next.id)}
          />
        )}
      </YStack>
      {query.data && <AttachmentDetails attachment={query.data} isOpen={isOpen} onOpenChange={setIsOpen} />}
      <GalleryDownloadDialog />
    </Screen>
  );
}

interface MediaProps {
  attachment: GalleryAttachment;
  isShown: boolean;
  isOpen: boolean;
  refetch: () => void;
}

function Media({ attachment, isShown, isOpen, refetch }: MediaProps) {
  const { thumbnailSize } = useGalleryThumbnailTiles();
  const label = useTileLabel()(attachment);
  if (isVideo(attachment)) {
    return isShown && <AttachmentVideo attachment={attachment} label={label} onExpired={refetch} />;
  }
  return (
    <ZoomablePicture
      // With the room for it the picture changes its size, so it begins anew. A video goes on.
      key={String(isOpen)}
      uri={getGalleryImagelUrl(attachment)}
      placeholder={getGalleryThumbnailUrl(attachment, thumbnailSize)}
      label={label}
      isShown={isShown}
    />
  );
}

interface RoundButtonProps {
  label: string;
  icon: ReactElement;
  place: { top: number | '50%'; left?: number; right?: number };
  onPress: () => void;
}

const RoundButton = ({ label, icon, place, onPress }: RoundButtonProps) => (
  <Pressable
    pos="absolute"
    w={44}
    h={44}
    br={22}
    mt={place.top === '50%' ? -22 : 0}
    bg="rgba(0, 0, 0, 0.45)"
    pressStyle={{ backgroundColor: 'rgba(0, 0, 0, 0.7)' }}
    aria-label={label}
    onPress={onPress}
    {...place}
  >
    {icon}
  </Pressable>
);
