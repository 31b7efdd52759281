import { useAtom } from 'jotai';

import { isSectionResetAtom } from '@/audits/answering/questionnaire-state';
import { useI18nContext } from '@/i18n/i18n-context';
import { useIsFocused, useRouter } from '@/services/navigation/use-router';
import { Button } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

/** For every screen that saves or submits a section of a team's audit. */
export function SectionResetAlertDialog() {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.teamReport.sectionReset;
  const { replace, query } = useRouter();
  const { firebaseReportID, siteID, leaderId } = query;
  const [isOpen, setIsOpen] = useAtom(isSectionResetAtom);
  // A screen that lies under this one has the dialog too.
  const isInFront = useIsFocused();
  const goBackToLobby = () => {
    setIsOpen(false);
    replace({ pathname: '/questionnaire/team-lobby', query: { reportId: firebaseReportID, siteID, leaderId } });
  };
  return (
    <WarningDialog
      open={isOpen && isInFront}
      onOpenChange={setIsOpen}
      title={texts.title()}
      description={texts.description()}
    >
      <Button onPress={goBackToLobby}>{texts.action()}</Button>
    </WarningDialog>
  );
}
