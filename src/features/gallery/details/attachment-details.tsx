/*
 * Shows a bar under a picture that unfolds into its facts and two buttons. Whether it is open is
 * held by the screen, since the picture has to give up room for it. The buttons lead to the issue
 * of the attachment, if it has one, and start its download; both run through the connectivity
 * check.
 */
import ImageIcon from 'lucide-react-native/icons/image';

import { type GalleryAttachment } from '@/features/gallery/data/attachments';
import { useGalleryDownload } from '@/features/gallery/download/gallery-download';
import { answerInWords } from '@/features/review/answer-in-words';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { ROUTE } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { Button, color, ScrollView, Separator, Text, XStack, YStack } from '@/ui';

interface Props {
  attachment: GalleryAttachment;
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
}

/** What is known of a picture, the way to its issue, and to the phone. */
export function AttachmentDetails({ attachment, isOpen, onOpenChange }: Props) {
  const { gallery } = useI18nContext().LL;
  const texts = gallery.details;
  // Closed it is as high as its bar. Open it grows with a share of 1, the same as the picture then
  // has, so the two divide the height between them. Without the minimum of 0 a long list of facts
  // could push it beyond that share.
  return (
    <YStack f={isOpen ? 1 : undefined} minHeight={0} w="100%" maw="$page" als="center" bg="$shade0">
      <XStack ai="center" gap="$tw2" pl="$tw4">
        <ImageIcon size={20} color={color.neutralGray800} />
        <Text f={1} title bold>
          {texts.detail()}
        </Text>
        <Button variant="link" aria-expanded={isOpen} onPress={() => onOpenChange(!isOpen)}>
          {isOpen ? texts.hide() : texts.show()}
        </Button>
      </XStack>
      {isOpen && (
        <>
          <Separator />
          <Facts attachment={attachment} />
          <Actions attachment={attachment} />
        </>
      )}
    </YStack>
  );
}

function Facts({ attachment }: Pick<Props, 'attachment'>) {
  const { LL } = useI18nContext();
  const { details: texts, filter } = LL.gallery;
  // In the order in which they are shown. The label is also the key of its row, so no two may have
  // the same words in any language. A value that is missing or empty is shown as "NA", so the rows
  // stay the same for every attachment.
  const facts = [
    [texts.site(), attachment.siteName],
    [texts.department(), attachment.deptName],
    [filter.auditor(), attachment.userName],
    [texts.submittedDateTime(), attachment.submittedDate],
    [texts.questionnaire(), attachment.qnrName],
    [texts.question(), attachment.question],
    [texts.answer(), answerInWords(attachment.answer ?? '', LL)],
  ];
  // The facts alone scroll, so the buttons below them stay in view.
  return (
    <ScrollView f={1}>
      <YStack px="$tw4" py="$tw3" gap="$tw2">
        {facts.map(([label, value]) => (
          <XStack key={label} gap="$tw4">
            <Text>{label}</Text>
            <Text f={1} ta="right" bold>
              {value || 'NA'}
            </Text>
          </XStack>
        ))}
      </YStack>
    </ScrollView>
  );
}

/**
 * The check wraps a handler and gives back the one to press, so nothing is pushed or started while
 * this is drawn. The download takes a list, hence the list of one.
 */
function Actions({ attachment }: Pick<Props, 'attachment'>) {
  const { gallery } = useI18nContext().LL;
  const { push } = useRouter();
  const { runWithConnectivityCheck } = useConnectivity();
  const { start } = useGalleryDownload();
  // It is turned into a boolean below, because React Native can't draw an empty string outside a
  // text.
  const { issueID } = attachment;
  return (
    <XStack gap="$tw3" px="$tw4" py="$tw2">
      {!!issueID && (
        <Button
          f={1}
          variant="outlined"
          onPress={runWithConnectivityCheck(() => push({ pathname: ROUTE['issue-details'], query: { issueID } }))}
        >
          {gallery.details.goToIssue()}
        </Button>
      )}
      <Button f={1} onPress={runWithConnectivityCheck(() => start([attachment], 'all'))}>
        {gallery.details.download()}
      </Button>
    </XStack>
  );
}
