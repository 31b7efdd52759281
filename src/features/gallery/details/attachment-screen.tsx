/*
 * Shows the attachment that the address names, and steps through the list that was stored when it
 * was pressed. The screen holds the id and gets the attachment for it from the list, or from the
 * server if the list lacks it. The media part keeps an id of its own, which moves at once on a
 * press, while the screen's id, and with it the details, follows in a transition. A video can ask
 * for new addresses through the query's refetch.
 */
import { useAtomValue } from 'jotai';
import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { memo, startTransition, useState } from 'react';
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
  // A parameter may come as a text or as a list of them: "a1" and ["a1", "a2"] both give "a1", and
  // a missing one gives "".
  const opened = [address.attachmentId ?? ''].flat()[0] ?? '';
  // Empty if no list was stored before. The attachment is then fetched and shown alone, without
  // arrows.
  const list = useAtomValue(attachmentListAtom);
  // The address counts for the first picture only. Steps change this state and leave the address
  // as it is, so one press on back leaves the screen.
  const [attachmentId, setAttachmentId] = useState(opened);
  const [isOpen, setIsOpen] = useState(false);
  // A neighbour from the list has its data in the same render. That keeps the media part mounted
  // during a step, and with it the id that it shows.
  const query = useAttachmentDetailQuery(attachmentId, list);
  const state = useListState(query);

  return (
    <Screen maw="100%">
      <YStack f={isOpen ? 1 : 92} minHeight={0} pos="relative" bg="$neutralGray900">
        {query.data ? (
          <Media
            list={list}
            attachment={query.data}
            isOpen={isOpen}
            onStep={setAttachmentId}
            renewal={{ isRenewing: query.isFetching, onExpired: () => void query.refetch() }}
          />
        ) : (
          <YStack f={1} jc="center" bg="$shade0">
            <ListNotice state={state} error={query.error} onRetry={() => void query.refetch()} />
          </YStack>
        )}
        <RoundButton label={LL.common.back()} Icon={ArrowLeft} top={top + 12} left={12} onPress={back} />
      </YStack>
      {query.data && <AttachmentDetails attachment={query.data} isOpen={isOpen} onOpenChange={setIsOpen} />}
      <GalleryDownloadDialog />
    </Screen>
  );
}

interface MediaProps {
  list: readonly GalleryAttachment[];
  attachment: GalleryAttachment;
  isOpen: boolean;
  onStep: (attachmentId: string) => void;
  /** How addresses that have ended are renewed. */
  renewal: { isRenewing: boolean; onExpired: () => void };
}

/** An arrow shows the next picture at once, as it is drawn already. All else about it follows a moment later. */
function Media({ list, attachment, isOpen, onStep, renewal }: MediaProps) {
  const { common } = useI18nContext().LL;
  // Runs ahead of `attachment`. Both are the same again when the transition is done.
  const [shownId, setShownId] = useState(attachment.id);
  const place = list.findIndex(({ id }) => id === shownId);
  const middle = list.findIndex(({ id }) => id === attachment.id);
  // In a list a, b, c, d with b as the attachment, a, b and c are drawn. After a press on next c
  // is shown from among them, and the transition then makes it b, c and d. An attachment outside
  // the list stands alone.
  const around = middle < 0 ? [attachment] : [list[middle - 1], attachment, list[middle + 1]];
  // Before the first and after the last there is undefined, which is dropped here.
  const drawn = around.filter((one) => one !== undefined);
  // Somebody steps on faster than the rest can follow.
  if (place >= 0 && !drawn.some(({ id }) => id === shownId)) drawn.push(list[place]!);

  // The first update must stay outside the transition, or the picture itself would wait for the
  // details.
  const show = ({ id }: GalleryAttachment) => {
    setShownId(id);
    startTransition(() => onStep(id));
  };
  // Counted from what is shown and not from `attachment`, so a second quick press goes one further
  // instead of repeating the step.
  const [previous, next] = place < 0 ? [] : [list[place - 1], list[place + 1]];

  return (
    <>
      {drawn.map((one) =>
        isVideo(one) ? (
          one.id === shownId && <Video key={one.id} attachment={one} renewal={renewal} />
        ) : (
          // With the room for it the picture changes its size, so it begins anew. A video goes on.
          <Picture key={`${one.id} ${isOpen}`} attachment={one} isShown={one.id === shownId} />
        ),
      )}
      {previous && <RoundButton label={common.previous()} Icon={ChevronLeft} left={8} onPress={() => show(previous)} />}
      {next && <RoundButton label={common.next()} Icon={ChevronRight} right={8} onPress={() => show(next)} />}
    </>
  );
}

/**
 * Mounted for the shown video alone, unlike the pictures, whose neighbours are drawn ahead.
 */
const Video = ({ attachment, renewal }: Pick<MediaProps, 'attachment' | 'renewal'>) => (
  <AttachmentVideo attachment={attachment} label={useTileLabel()(attachment)} {...renewal} />
);

/**
 * On a step `isShown` changes for two pictures. The memo spares the others, as long as they get
 * the same attachment object as before.
 */
const Picture = memo(function Picture({ attachment, isShown }: { attachment: GalleryAttachment; isShown: boolean }) {
  // The size is a part of the thumbnail's address, so another one would mean another picture to
  // fetch.
  const { thumbnailSize } = useGalleryThumbnailTiles();
  return (
    <ZoomablePicture
      uri={getGalleryImagelUrl(attachment)}
      placeholder={getGalleryThumbnailUrl(attachment, thumbnailSize)}
      label={useTileLabel()(attachment)}
      isShown={isShown}
    />
  );
});

interface RoundButtonProps {
  label: string;
  Icon: typeof ArrowLeft;
  /** In points; by default half-way down. */
  top?: number;
  left?: number;
  right?: number;
  onPress: () => void;
}

/**
 * Without a `top` the upper edge is at half the height, and a margin of -22, half of the 44
 * points, moves the middle there. With one the margin is 0: below an inset of 47 the back button
 * has its edge at 47 + 12 = 59.
 */
const RoundButton = ({ label, Icon, top, ...place }: RoundButtonProps) => (
  <Pressable
    pos="absolute"
    w={44}
    h={44}
    br={22}
    top={top ?? '50%'}
    mt={top === undefined ? -22 : 0}
    bg="rgba(0, 0, 0, 0.45)"
    pressStyle={{ backgroundColor: 'rgba(0, 0, 0, 0.7)' }}
    aria-label={label}
    {...place}
  >
    <Icon size={26} color={color.shade0} />
  </Pressable>
);
