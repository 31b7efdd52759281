/*
 * Searches the gallery while the filter of the address stays in force, and shows the matches by
 * question, category and issue. The screen keeps the searched text in an atom and builds the
 * request; Results is mounted only while that text isn't empty, and asks for the answer. The
 * answer becomes up to three sections, each shown twice: as a row with its count, and further down
 * as a few tiles. Both ways lead to the listing of the whole section, while a tile opens the
 * detail screen with the pictures shown here.
 */
import { useAtom, useAtomValue } from 'jotai';
import SearchGlyph from 'lucide-react-native/icons/search';
import { useCallback, useMemo } from 'react';

import { ListNotice } from '@/features/filtering/list-notice';
import { ListSearchBar } from '@/features/filtering/list-search-bar';
import { type GalleryAttachment } from '@/features/gallery/data/attachments';
import { useGalleryParams } from '@/features/gallery/data/gallery-params';
import { useGallerySearchQuery } from '@/features/gallery/data/gallery-queries';
import { type GalleryRequest, type GallerySearchReply } from '@/features/gallery/data/gallery-repository';
import { libraryGroupByAtom, librarySearchQueryAtom } from '@/features/gallery/data/gallery-state';
import { GalleryFrame } from '@/features/gallery/gallery-frame';
import { GalleryHeader } from '@/features/gallery/gallery-header';
import { GalleryTile } from '@/features/gallery/grid/gallery-tile';
import { TILE_MARGIN, useScreenWidth } from '@/features/gallery/grid/tile-size';
import { useTileLabel } from '@/features/gallery/grid/use-tile-label';
import { useOpenAttachment } from '@/features/gallery/open-attachment';
import { openListing } from '@/features/gallery/open-listing';
import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { useListState } from '@/services/query/list-state';
import { Button, color, ListItem, ScrollView, Separator, Text, XStack, YStack } from '@/ui';

/** Finds pictures by their question, their category or the number of their issue, among those that the gallery shows. */
export function GallerySearchScreen() {
  const { gallery } = useI18nContext().LL;
  const { back } = useRouter();
  const { params } = useGalleryParams();
  const groupBy = useAtomValue(libraryGroupByAtom);
  const [search, setSearch] = useAtom(librarySearchQueryAtom);
  // Changes only with its parts, so that the callback in Results which depends on it stays the
  // same between other renders.
  const request = useMemo(() => ({ ...params, groupBy, search }), [params, groupBy, search]);

  return (
    <GalleryFrame>
      <GalleryHeader title={gallery.searchResults()} />
      <YStack>
        <ListSearchBar param={[search, setSearch]} placeholder={gallery.search()} hasFocus>
          <Button variant="ghost" px="$tw2" onPress={back}>
            {gallery.cancel()}
          </Button>
        </ListSearchBar>
      </YStack>
      {search ? (
        <Results request={request} />
      ) : (
        <Text numberOfLines={2} px="$tw5" py="$tw3" gray>
          {gallery.searchPlaceholder()}
        </Text>
      )}
    </GalleryFrame>
  );
}

/**
 * One kind of match. The count is that of all matches, so it can be higher than the number of
 * attachments.
 */
interface Section {
  groupBy: 'questions' | 'categories' | 'issueID';
  count: number;
  /** The first ones. */
  attachments: GalleryAttachment[];
}

const TILES_PER_ROW = 3;
/**
 * At most this many tiles a section, which makes two full rows of three.
 */
const SHOWN = 6;

/**
 * Turns the reply into sections in a fixed order. A count that the reply lacks is taken from the
 * length of its list: 9 question matches without a count give a count of 9 and 6 tiles. The
 * defaults stand in for lists that are undefined, not for null.
 */
function sectionsOf({ questionMatches = [], categoryMatches = [], issueMatches = [], ...counts }: GallerySearchReply) {
  const { questionMatchCount, categoryMatchCount, issueMatchCount } = counts;
  const sections: Section[] = [
    { groupBy: 'questions', count: questionMatchCount ?? questionMatches.length, attachments: questionMatches },
    { groupBy: 'categories', count: categoryMatchCount ?? categoryMatches.length, attachments: categoryMatches },
    { groupBy: 'issueID', count: issueMatchCount ?? issueMatches.length, attachments: issueMatches },
  ];
  // The pictures decide, not the count: a section without pictures is dropped even if its count is
  // above 0. Cutting comes last, when the counts have already been taken from the full lists.
  return sections
    .filter(({ attachments }) => attachments.length > 0)
    .map((section) => ({ ...section, attachments: section.attachments.slice(0, SHOWN) }));
}

/** One picture may be found by several of its texts. */
const eachOnce = (sections: Section[]) => [
  ...new Map(sections.flatMap(({ attachments }) => attachments.map((one) => [one.id, one]))).values(),
];

function Results({ request }: { request: GalleryRequest }) {
  const { gallery } = useI18nContext().LL;
  const query = useGallerySearchQuery(request);
  const state = useListState(query);
  const sections = useMemo(() => (query.data ? sectionsOf(query.data) : []), [query.data]);
  // The detail screen steps through the shown tiles only, at most 3 × 6 = 18. A picture found
  // twice keeps its first place: sections with a, b and b, c give a, b, c. Twice in the list, it
  // would make the way to the next picture ambiguous.
  const open = useOpenAttachment(useMemo(() => eachOnce(sections), [sections]));
  // On a screen 390 wide a tile is 390 / 3 - 1 = 129, which leaves 3 for the two gaps in a row.
  // Wider gaps would push the third tile into the next row.
  const size = useScreenWidth() / TILES_PER_ROW - 1;
  const labelOf = useTileLabel();
  // "on" follows the searched text in the upper rows, "name" heads the tiles, and "title" becomes
  // the heading of the listing. The keys must be those of Section's groupBy.
  const texts = {
    questions: { name: gallery.questions(), on: gallery.Questions(), title: gallery.questions() },
    categories: { name: gallery.categories(), on: gallery.Categories(), title: gallery.categories() },
    issueID: { name: gallery.issues(), on: gallery.Issues(), title: gallery.issueID() },
  };
  const openAll = useCallback(
    ({ groupBy }: Section, title: string) => {
      // The grouping of the library is taken out, because the listing is grouped by the section
      // that was pressed. The rest of the request is the filter, so the listing searches among the
      // same pictures.
      const { groupBy: _, search, ...filter } = request;
      openListing({ title, filter, groupBy, search });
    },
    [request],
  );

  // Without data, and with an answer that has no matches, there are no sections; the state and the
  // error tell the notice what to say. This return has to stay below the hooks, which must run at
  // each render.
  if (sections.length === 0) {
    return <ListNotice state={state} error={query.error} onRetry={() => void query.refetch()} />;
  }
  // The keyboard may still be open from typing. With "handled", the first tap on a row or tile
  // presses it instead of only closing the keyboard.
  return (
    <ScrollView f={1} keyboardShouldPersistTaps="handled">
      {sections.map((section) => {
        // The upper rows: the searched text, where it was found and how often.
        const { on, title } = texts[section.groupBy];
        return (
          <ListItem key={section.groupBy} py="$tw3" onPress={() => openAll(section, title)}>
            <SearchGlyph size={14} color={color.neutralGray600} />
            <ListItem.Text f={1} numberOfLines={1}>
              <Text bold>{request.search}</Text> {on}
            </ListItem.Text>
            <ListItem.HelperText>{section.count}</ListItem.HelperText>
          </ListItem>
        );
      })}
      <Separator />
      {sections.map((section) => {
        // The same sections again, now with their tiles. The label of the button names the
        // section, since its visible text is the same in each.
        const { name, title } = texts[section.groupBy];
        return (
          <YStack key={section.groupBy} pb="$tw4">
            <XStack ai="center" jc="space-between" pl="$tw4" py="$tw2">
              <Text bold f={1}>{`${name} ${section.count} ${gallery.attachments()}`}</Text>
              <Button
                variant="link"
                aria-label={`${gallery.seeAll()}: ${name}`}
                onPress={() => openAll(section, title)}
              >
                {gallery.seeAll()}
              </Button>
            </XStack>
            <XStack fw="wrap" gap={2 * TILE_MARGIN}>
              {section.attachments.map((attachment) => (
                <GalleryTile
                  key={attachment.id}
                  attachment={attachment}
                  size={size}
                  label={labelOf(attachment)}
                  onPress={open}
                />
              ))}
            </XStack>
          </YStack>
        );
      })}
    </ScrollView>
  );
}
