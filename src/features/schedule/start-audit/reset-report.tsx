import { useState } from 'react';

import { getCheckInPosition } from '@/audits/check-in/check-in-position';
import { getSettledID } from '@/audits/check-in/offline-report-upload';
import { reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { scheduleUsecase } from '@/audits/schedules/schedule-usecase';
import { useI18nContext } from '@/i18n/i18n-context';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { useMutation } from '@/services/query/queries';
import { Button, useToastController } from '@/ui';
import { ConfirmDialog } from '@/ui/confirm-dialog';

import { type StartReportController } from './start-report-controller';
import { hideStartReportConfirmation } from './start-sheet-state';

type Props = Pick<StartReportController, 'schedule'> & { isDisabled: boolean };

/** Throws away what was answered. Without a network only what the server doesn't know. */
export function ResetReport({ schedule, isDisabled }: Props) {
  const { LL } = useI18nContext();
  const texts = LL.schedule.schedule;
  const toast = useToastController();
  const [isOpen, setIsOpen] = useState(false);

  const { mutateAsync: reset } = useMutation({
    networkMode: 'always',
    mutationFn: async () => {
      if (!schedule) throw new Error('Schedule is not defined');
      await getCheckInPosition();
      const firebaseReportID = schedule.firebaseReportID && (await getSettledID(schedule.firebaseReportID));
      await scheduleUsecase.resetScheduleReport({
        siteId: schedule.siteID,
        schedule: { ...schedule, firebaseReportID },
        enabledOfflineMode: connectivityStateRepository.getEnabledOfflineMode(),
      });
    },
    onSuccess: () => {
      toast.show(texts.resetSuccessful(), { preset: 'success' });
      void scheduleListController.invalidateScheduleQueries();
      hideStartReportConfirmation();
    },
  });

  const ask = () => {
    const isOnServer = !reportOfflineUseCase.isOfflineReport(schedule?.firebaseReportID);
    if (isOnServer && connectivityStateRepository.getEnabledOfflineMode()) {
      toast.show(texts.resetNotAllowed(), {
        message: texts.resetNotAllowedDescription(),
        preset: 'error',
      });
    } else {
      setIsOpen(true);
    }
  };

  return (
    <>
      <Button f={1} variant="outlined" disabled={isDisabled} onPress={ask}>
        {LL.common.reset()}
      </Button>
      <ConfirmDialog
        open={isOpen}
        onOpenChange={setIsOpen}
        title={texts.deleteProgress.title()}
        description={texts.deleteProgress.description()}
        onConfirm={() => reset()}
      />
    </>
  );
}
