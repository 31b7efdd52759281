import { type Grouping } from '@/features/gallery/data/gallery-repository';
import { countAttachments, type Selection } from '@/features/gallery/library/selection';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { Button, YStack } from '@/ui';

import { type Selected, useGalleryDownload } from './gallery-download';

interface Props {
  groupBy: Grouping;
  selection: Selection;
  /** What is ticked is on its way. */
  onStart: () => void;
}

function useCaption({ groupBy, selection }: Pick<Props, 'groupBy' | 'selection'>): string {
  const { gallery } = useI18nContext().LL;
  const count = selection.attachments.size;
  const attachments = countAttachments(selection);
  switch (groupBy) {
    case 'months':
      return gallery.selectedDates({ count, attachments });
    case 'years':
      return gallery.selectedYears({ count, attachments });
    case 'sites':
      return gallery.selectedSites({ count, attachments });
    default:
      return `${count} ${gallery.attachments()}`;
  }
}

const standsFor = (groupBy: Grouping): Selected =>
  groupBy === 'months' || groupBy === 'years' || groupBy === 'sites' ? groupBy : 'all';

/** Saves what is ticked in the library. */
export function DownloadBar({ groupBy, selection, onStart }: Props) {
  const { LL } = useI18nContext();
  const { runWithConnectivityCheck } = useConnectivity();
  const { start } = useGalleryDownload();
  const save = () => start([...selection.attachments.values()], standsFor(groupBy)) && onStart();
  return (
    <YStack px="$tw4" py="$tw3" bg="$shade0" borderTopWidth={1} boc="$neutralGray200">
      <Button px="$tw2" disabled={selection.attachments.size === 0} onPress={runWithConnectivityCheck(save)}>
        {`${LL.gallery.details.download()} ${useCaption({ groupBy, selection })}`}
      </Button>
    </YStack>
  );
}
