/*
 * Names the questionnaires that are about to be updated and starts their download once the person
 * agrees. Whether the dialog is open and what it lists both come from shared atoms, so it opens
 * wherever the visibility atom is set. It writes back only the open state and leaves the list
 * alone.
 */
import { useAtom, useAtomValue } from 'jotai';

import { useQuestionnaireDownloadMutation } from '@/audits/offline/offline-audit-operation-controller';
import {
  isQuestionnaireUpdateInfoModalVisibleAtom,
  updatedQuestionnairesAtom,
} from '@/audits/offline/offline-audit-state';
import { useI18nContext } from '@/i18n/i18n-context';
import { AlertDialog, Button, ScrollView, Text, useToastController, XStack } from '@/ui';

/** Lists the questionnaires that have a newer version, before they are downloaded. In English in every language. */
export function QuestionnaireUpdateInfoModal() {
  const { LL } = useI18nContext();
  // The dialog is controlled: cancelling and confirming both report the close through
  // `onOpenChange`, which sets the atom to `false`. Without that write it would stay open.
  const [isOpen, setIsOpen] = useAtom(isQuestionnaireUpdateInfoModalVisibleAtom);
  const questionnaires = useAtomValue(updatedQuestionnairesAtom);
  const toast = useToastController();
  // The toast is the sign that the download is done, since the dialog closes on the press and
  // doesn't wait for it.
  const { mutate: download } = useQuestionnaireDownloadMutation({
    onDownloaded: () => toast.show(LL.questionnaire.toast.successDownload(), { preset: 'success' }),
  });
  return (
    <AlertDialog open={isOpen} onOpenChange={setIsOpen}>
      <AlertDialog.Portal>
        <AlertDialog.Overlay />
        <AlertDialog.Content w="70%" maw={480} gap="$tw3">
          <AlertDialog.Title>{questionnaires.length} Questionnaire Updates</AlertDialog.Title>
          <AlertDialog.Description>These questionnaires will be updated:</AlertDialog.Description>
          <ScrollView
            nestedScrollEnabled
            mah={200}
            bg="$neutralGray50"
            br="$tw2"
            contentContainerStyle={{ padding: 8, gap: 4 }}
          >
            {questionnaires.map(({ questionnaireID, title }) => (
              <Text key={questionnaireID}>{title}</Text>
            ))}
          </ScrollView>
          <XStack jc="flex-end" gap="$tw3">
            <AlertDialog.Cancel asChild>
              <Button variant="outlined">{LL.common.cancel()}</Button>
            </AlertDialog.Cancel>
            <AlertDialog.Action asChild>
              <Button onPress={() => download()}>{LL.common.ok()}</Button>
            </AlertDialog.Action>
          </XStack>
        </AlertDialog.Content>
      </AlertDialog.Portal>
    </AlertDialog>
  );
}
