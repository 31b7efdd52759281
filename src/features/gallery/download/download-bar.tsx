/*
 * Draws the bar that saves the ticked tiles, with a caption that tells how much is ticked. The
 * grouping of the request decides both the wording and what the tiles stand for in the download. A
 * press goes through a connectivity check before the download is asked to start.
 */
import { type GalleryFilter } from '@/features/gallery/data/gallery-params';
import { type GalleryRequest, type Grouping } from '@/features/gallery/data/gallery-repository';
import { countAttachments, type Selection } from '@/features/gallery/library/selection';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { Button, YStack } from '@/ui';

import { type Selected, useGalleryDownload } from './gallery-download';

interface Props {
  request: GalleryRequest;
  selection: Selection;
  /** What is ticked is on its way. */
  onStart: () => void;
}

/** Whether the library may leave out some of a day. */
const hidesParts = ({ source, type, qnrs, auditors, siteID, deptIDs }: GalleryFilter) =>
  [source, type, qnrs, auditors, siteID, deptIDs].some((chosen) => chosen?.length);

/** Days and sites are saved whole, so what the library counts of them isn't always what comes. */
function useCaption({ request, selection }: Pick<Props, 'request' | 'selection'>): string {
  const { gallery } = useI18nContext().LL;
  // Tiles, not pictures: two days that hold 12 and 3 attachments give a count of 2, and
  // `countAttachments` gives 15.
  const count = selection.attachments.size;
  const attachments = countAttachments(selection);
  switch (request.groupBy) {
    case 'months':
      // The download asks for whole days, so with a filter such as type "video" in force the
      // number of attachments could be too low and is left out.
      return hidesParts(request)
        ? gallery.selectedWholeDates({ count })
        : gallery.selectedDates({ count, attachments });
    case 'years':
      return gallery.selectedYears({ count, attachments });
    case 'sites':
      return gallery.selectedSites({ count });
    default:
      return `${count} ${gallery.attachments()}`;
  }
}

/**
 * A grouping without a case of its own falls to 'all', where tiles are saved by their ids.
 */
const standsFor = (groupBy: Grouping): Selected =>
  groupBy === 'months' || groupBy === 'years' || groupBy === 'sites' ? groupBy : 'all';

/** Saves what is ticked in the library. */
export function DownloadBar({ request, selection, onStart }: Props) {
  const { LL } = useI18nContext();
  const { runWithConnectivityCheck } = useConnectivity();
  const { start } = useGalleryDownload();
  // `start` gives false when a download is running, nothing is ticked or the limits are exceeded;
  // `onStart` is then not called.
  const save = () => start([...selection.attachments.values()], standsFor(request.groupBy)) && onStart();
  return (
    <YStack px="$tw4" py="$tw3" bg="$shade0" borderTopWidth={1} boc="$neutralGray200">
      <Button px="$tw2" disabled={selection.attachments.size === 0} onPress={runWithConnectivityCheck(save)}>
        {`${LL.gallery.details.download()} ${useCaption({ request, selection })}`}
      </Button>
    </YStack>
  );
}
