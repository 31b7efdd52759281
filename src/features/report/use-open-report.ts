import { Linking } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import { queryClient } from '@/services/query/query-client';
import { useToastController } from '@/ui';

import { type ReportSummaryLite } from './report-queries';

/** Opens a report's file with whatever the phone has for it. While there is none, the lists ask again. */
export function useOpenReport() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  return async ({ downloadUrl }: ReportSummaryLite) => {
    if (!downloadUrl) {
      const { generatingReport, generatingReportWait } = LL.questionnaire.toast;
      toast.show(generatingReport(), { preset: 'warning', message: generatingReportWait() });
      void queryClient.invalidateQueries({ queryKey: ['reports'] });
      return;
    }
    try {
      // Other addresses could make the phone do something else than show a file.
      if (!/^https?:\/\//i.test(downloadUrl)) throw new Error('This is no address of a file');
      await Linking.openURL(downloadUrl);
    } catch {
      toast.show(LL.common.downloadFailed(), { preset: 'error' });
    }
  };
}
