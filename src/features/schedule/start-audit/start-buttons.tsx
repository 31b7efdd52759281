/*
 * Offers the next step for the audit in the controller, chosen by its status. A checked-out report
 * that waits for upload gets a pair of buttons for changing or sending it, a completed audit leads
 * to the reports, and anything else can be checked in or continued. Nothing is kept here but
 * whether the question before a change is open. Every press goes to the controller, whose one
 * pending flag blocks the buttons that start work.
 */
import { useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { Button, Spinner } from '@/ui';
import { ConfirmDialog } from '@/ui/confirm-dialog';

import { ResetReport } from './reset-report';
import { type StartReportController } from './start-report-controller';

type Props = { controller: StartReportController };

/** What can be done with the audit now. */
export function StartButtons({ controller }: Props) {
  const { LL } = useI18nContext();
  const { schedule, isStartingReport } = controller;
  // Without a schedule all three are undefined, so no early return applies and the plain check-in
  // button is drawn.
  const { status, isPendingUpload, auditType } = schedule ?? {};
  // Its sections are reset one by one, in the lobby.
  const isOfTeam = auditType === 'team';

  // Must come before the test for `completed`: a completed audit that still waits for upload gets
  // these buttons and not the link to the reports.
  if (isPendingUpload && status !== 'not-started') return <UploadButtons controller={controller} />;
  if (status === 'completed') {
    return (
      <Button f={1} onPress={controller.showReports}>
        {LL.schedule.schedule.viewReport()}
      </Button>
    );
  }
  const isBegun = status === 'in-progress';
  return (
    <>
      {isBegun && !isOfTeam && <ResetReport schedule={schedule} isDisabled={isStartingReport} />}
      <Button
        f={1}
        disabled={isStartingReport}
        icon={isStartingReport && <Spinner color="$shade0" />}
        onPress={controller.startReport}
      >
        {isBegun ? LL.common.continue() : LL.common.checkIn()}
      </Button>
    </>
  );
}

/** For a report that was checked out and waits for the network. */
function UploadButtons({ controller }: Props) {
  const { LL } = useI18nContext();
  // Both actions run through the same mutation as a check-in, so while one is pending neither
  // button can be pressed.
  const { isStartingReport, modifyReport, viewReportDetails } = controller;
  // The first button only opens the dialog; `modifyReport` runs once the person has confirmed.
  const [isAsking, setIsAsking] = useState(false);
  return (
    <>
      <Button f={1} variant="outlined" disabled={isStartingReport} onPress={() => setIsAsking(true)}>
        {LL.common.modify()}
      </Button>
      <Button
        f={1}
        px="$tw2"
        disabled={isStartingReport}
        icon={isStartingReport && <Spinner color="$shade0" />}
        onPress={viewReportDetails}
      >
        <Button.Text ta="center" numberOfLines={2}>
          {LL.common.syncServer()}
        </Button.Text>
      </Button>
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title={LL.common.modifyReport()}
        description={LL.schedule.schedule.modifyDesc()}
        onConfirm={modifyReport}
      />
    </>
  );
}
