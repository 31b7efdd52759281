import { useAtomValue } from 'jotai';

import { reportService } from '@/audits/reports/report-service';
import { lostSectionAtom } from '@/audits/team/lost-section';
import { useI18nContext } from '@/i18n/i18n-context';
import { rootStateStore } from '@/services/stores/root-state-store';
import { Button } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

import { useLeaveReport, useReportAddress } from './report-address';

/** For every screen that saves or submits a section of a team's audit: somebody else has it now, or has emptied it. */
export function SectionResetAlertDialog() {
  const { LL } = useI18nContext();
  const lost = useAtomValue(lostSectionAtom);
  const isOfScreen = lost?.cacheKey === reportService.getCacheKey(useReportAddress());
  const leaveReport = useLeaveReport();
  const goBackToLobby = () => {
    rootStateStore.set(lostSectionAtom, null);
    leaveReport();
  };
  return (
    <WarningDialog
      open={isOfScreen}
      onOpenChange={goBackToLobby}
      title={lost?.title ?? ''}
      description={lost?.description ?? ''}
    >
      <Button onPress={goBackToLobby}>{LL.questionnaire.teamReport.sectionReset.action()}</Button>
    </WarningDialog>
  );
}
