import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';

import { presentReport } from '@/audits/answering/present-report';
import { type CachedReport } from '@/audits/reports/cached-report';
import { reportService } from '@/audits/reports/report-service';
import { useReportAddress } from '@/features/questionnaire/report-address';
import { useI18nContext } from '@/i18n/i18n-context';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { useToastController } from '@/ui';

/**
 * The screen's report as the phone has it, also after other screens have changed it. It stays on the screen when it
 * leaves the phone.
 */
export function useReportOnPhone() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const { firebaseReportID, auditType, sectionIndex } = useReportAddress();
  const read = useCallback(
    () => reportService.getCache(presentReport({ firebaseReportID, auditType, sectionIndex })),
    [firebaseReportID, auditType, sectionIndex],
  );
  const [report, setReport] = useState(read);
  const refresh = useCallback(() => setReport((before) => read() ?? before), [read]);
  useFocusEffect(refresh);

  /** Changes what the phone has. `getPatch` is given the report as it is now. */
  const change = async (getPatch: (report: CachedReport) => Partial<CachedReport>) => {
    const present = read();
    if (!present) return;
    try {
      const stored = reportService.updateCache({
        ...{ firebaseReportID, auditType, sectionIndex },
        value: getPatch(present),
      });
      refresh();
      await stored;
    } catch (error) {
      observabilitySentry.logError(error);
      toast.show(LL.errors.notStored(), { message: LL.errors.freeSpace(), preset: 'error' });
    }
  };

  return { report, refresh, change };
}
