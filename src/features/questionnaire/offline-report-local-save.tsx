/*
 * Stores the open report on the phone when its button is pressed, then confirms that in a dialog.
 * `useLocalSave` makes the mutation and the caller passes it into `OfflineReportLocalSave`, so
 * whoever holds the hook's result sees the same pending state and data that the button works with.
 */
import Save from 'lucide-react-native/icons/save';
import { useState } from 'react';

import { reportMutationKey } from '@/audits/reports/report-query-key';
import { useI18nContext } from '@/i18n/i18n-context';
import { useMutation } from '@/services/query/queries';
import { Button, ScreenHeader, Spinner } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

import { useOpenReport } from './report-provider';

/** Makes sure, without a network, that the phone has stored everything. Its data are the answers that are safe. */
export function useLocalSave() {
  const { LL } = useI18nContext();
  const report = useOpenReport();
  return useMutation({
    mutationKey: reportMutationKey.SAVE_LOCAL_REPORT({ reportId: report.id }),
    networkMode: 'always',
    meta: { errorMessage: LL.questionnaire.error.notSavedLocally },
    mutationFn: async () => {
      // Set before `store`, so that the new time is in the form when storing begins.
      report.form.setValue(['datetimeUpdated'], new Date().toISOString());
      // Taken before the wait, so the mutation answers with the list that the form held when
      // storing began, not with one that has replaced it in the meantime.
      const { questions } = report.form.getValues();
      await report.store();
      return questions;
    },
  });
}

export function OfflineReportLocalSave({ save }: { save: ReturnType<typeof useLocalSave> }) {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.teamReport.offlineReportSyncLocally;
  const [isSaved, setIsSaved] = useState(false);
  // The dialog depends on this press succeeding: a save that fails leaves `isSaved` false.
  const saveNow = () => save.mutate(undefined, { onSuccess: () => setIsSaved(true) });
  return (
    <>
      {save.isPending ? (
        <Spinner px="$tw4" />
      ) : (
        <ScreenHeader.ButtonIcon testID="save-report-locally" aria-label={LL.common.save()} onPress={saveNow}>
          <Save />
        </ScreenHeader.ButtonIcon>
      )}
      <WarningDialog open={isSaved} onOpenChange={setIsSaved} title={texts.title()} description={texts.description()}>
        <Button onPress={() => setIsSaved(false)}>{texts.continue()}</Button>
      </WarningDialog>
    </>
  );
}
