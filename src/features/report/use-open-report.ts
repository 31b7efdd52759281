import { useI18nContext } from '@/i18n/i18n-context';
import { queryClient } from '@/services/query/query-client';
import { useToastController } from '@/ui';
import { useOpenAddress } from '@/ui/open-address';

import { type ReportSummaryLite } from './report-queries';

/** Opens a report's file with whatever the phone has for it. While there is none, the lists ask again. */
export function useOpenReport() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const openAddress = useOpenAddress();
  return ({ downloadUrl }: ReportSummaryLite) => {
    if (!downloadUrl) {
      const { generatingReport, generatingReportWait } = LL.questionnaire.toast;
      toast.show(generatingReport(), { preset: 'warning', message: generatingReportWait() });
      void queryClient.invalidateQueries({ queryKey: ['reports'] });
      return;
    }
    void openAddress(downloadUrl);
  };
}
