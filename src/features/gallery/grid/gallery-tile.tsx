import Check from 'lucide-react-native/icons/check';
import Video from 'lucide-react-native/icons/video';
import { memo, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { type GalleryAttachment, getGalleryThumbnailUrl, isVideo } from '@/features/gallery/data/attachments';
import { Thumbnail } from '@/platform/thumbnail';
import { color, routerFonts } from '@/ui';

interface Props {
  attachment: GalleryAttachment;
  /** The edge, in points. */
  size: number;
  /** What a screen reader says. */
  label: string;
  /** Stands on the picture. */
  band?: string;
  /** While pictures are ticked. */
  isSelected?: boolean;
  onPress: (attachment: GalleryAttachment) => void;
}

// A screen draws up to a hundred of them: React Native's own parts cost a fraction of the kit's.
const Marks = ({ attachment, band, isSelected }: Pick<Props, 'attachment' | 'band' | 'isSelected'>) => (
  <>
    {isVideo(attachment) && (
      <View style={[styles.mark, styles.video]}>
        <Video size={14} color={color.shade100} />
      </View>
    )}
    {isSelected !== undefined && (
      <View style={[styles.mark, styles.selection, isSelected && styles.selected]}>
        {isSelected && <Check size={14} strokeWidth={3} color={color.shade0} />}
      </View>
    )}
    {band && (
      <View style={styles.band}>
        <Text style={styles.bandText}>{band}</Text>
      </View>
    )}
  </>
);

/** On a bad line pictures get lost. Each is asked for again, after these milliseconds; after the last ones, again and again. */
const RETRIES = [2_000, 5_000, 15_000, 30_000, 60_000];

function Picture({ attachment, size }: Pick<Props, 'attachment' | 'size'>) {
  const [failures, setFailures] = useState(0);
  const retry = () => setTimeout(() => setFailures(failures + 1), RETRIES[failures] ?? RETRIES.at(-1));
  return <Thumbnail key={failures} uri={getGalleryThumbnailUrl(attachment, size)} onLoadFailed={retry} />;
}

const roleOf = (isSelected: boolean | undefined) =>
  isSelected === undefined
    ? ({ role: 'button' } as const)
    : ({ role: 'checkbox', 'aria-checked': isSelected } as const);

/** One picture, or the first of a day. */
export const GalleryTile = memo(function GalleryTile({
  attachment,
  size,
  label,
  isSelected,
  onPress,
  ...marks
}: Props) {
  return (
    <Pressable
      {...roleOf(isSelected)}
      aria-label={label}
      onPress={() => onPress(attachment)}
      style={({ pressed }) => [styles.tile, { width: size, height: size }, pressed && styles.pressed]}
    >
      <Picture attachment={attachment} size={size} />
      <Marks attachment={attachment} isSelected={isSelected} {...marks} />
    </Pressable>
  );
});

const STACK_OFFSET = 4.5;
const STACK_SCALE = 0.9;
/** Behind the first picture, from the back to the front. */
const STACK = [2, 1];

const TITLE_HEIGHT = 40;
const DESCRIPTION_HEIGHT = 20;

/** In points, with the pile above it and the captions below. A title may need two lines. */
export const getAlbumHeight = (size: number, hasCaption: boolean) =>
  size + STACK_OFFSET * (STACK.length + 1) + (hasCaption ? 8 + TITLE_HEIGHT + 4 + DESCRIPTION_HEIGHT : 0);

interface AlbumProps extends Props {
  title?: string;
  description?: string;
}

/** A pile of pictures, with the first one on top. */
export const AlbumTile = memo(function AlbumTile(props: AlbumProps) {
  const { attachment, size, label, isSelected, onPress, band, title, description } = props;
  return (
    <Pressable
      {...roleOf(isSelected)}
      aria-label={label}
      onPress={() => onPress(attachment)}
      style={({ pressed }) => [styles.album, { width: size }, pressed && styles.pressed]}
    >
      {STACK.map((layer) => {
        const width = size * STACK_SCALE ** layer;
        const place = { top: STACK_OFFSET * (STACK.length + 1 - layer), left: (size - width) / 2 };
        return <View key={layer} style={[styles.card, styles.behind, place, { width, height: size }]} />;
      })}
      <View style={[styles.card, { width: size, height: size }]}>
        <Picture attachment={attachment} size={size} />
        <Marks attachment={attachment} isSelected={isSelected} band={band} />
      </View>
      {title && (
        <Text numberOfLines={2} style={[styles.caption, styles.title]}>
          {title}
        </Text>
      )}
      {description && <Text style={styles.caption}>{description}</Text>}
    </Pressable>
  );
});

const styles = StyleSheet.create({
  tile: { overflow: 'hidden', backgroundColor: color.neutralGray100 },
  pressed: { opacity: 0.8 },
  mark: { position: 'absolute', top: 10, alignItems: 'center', justifyContent: 'center', borderRadius: 11 },
  video: { left: 10, width: 22, height: 22, backgroundColor: 'rgba(255, 255, 255, 0.4)' },
  selection: {
    right: 10,
    width: 20,
    height: 20,
    borderWidth: 1,
    borderColor: color.shade0,
    backgroundColor: 'rgba(255, 255, 255, 0.5)',
    // Seen on white pictures, too.
    boxShadow: '0 0 3px rgba(0, 0, 0, 0.6)',
  },
  selected: { borderWidth: 0, backgroundColor: color.primary },
  band: {
    position: 'absolute',
    bottom: 0,
    left: 0,
    right: 0,
    padding: 4,
    backgroundColor: 'rgba(56, 56, 56, 0.4)',
  },
  bandText: { ...routerFonts.bold, fontSize: 14, lineHeight: 20, textAlign: 'center', color: color.shade0 },
  album: { paddingTop: STACK_OFFSET * (STACK.length + 1) },
  card: {
    overflow: 'hidden',
    borderRadius: 16,
    borderWidth: 5,
    borderColor: color.shade0,
    backgroundColor: color.neutralGray100,
    boxShadow: '0 2px 12px rgba(0, 0, 0, 0.12)',
  },
  behind: { position: 'absolute' },
  caption: { ...routerFonts.regular, marginTop: 4, fontSize: 14, lineHeight: 20, color: color.neutralGray800 },
  title: { ...routerFonts.bold, marginTop: 8 },
});
