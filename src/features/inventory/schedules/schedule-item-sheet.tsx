/*
 * Draws the sheet of the pressed schedule and the actions that its offer allows. An audit under
 * way can be continued or reset, one ready for check-in can be begun, and the rest show tags and
 * progress without buttons. The buttons call `useStartStockAudit`, which gets the sheet's own
 * props and tells whether it is busy. A reset is confirmed in a dialog first.
 */
import { useState } from 'react';

import { dayjs } from '@/domain/dates';
import { getStockOffer, type SKUSchedule } from '@/domain/stock-schedule';
import { useI18nContext } from '@/i18n/i18n-context';
import { Button, ProgressBar, Spinner, Text, XStack, YStack } from '@/ui';
import { ConfirmDialog } from '@/ui/confirm-dialog';
import { TitledSheet } from '@/ui/titled-sheet';

import { getProgress, Tag } from './schedule-list-item';
import { getCountsText, getTimeText } from './schedule-texts';
import { useStartStockAudit } from './use-start-stock-audit';

interface Props {
  /** Stays while the sheet closes. */
  schedule: SKUSchedule | undefined;
  siteID: string;
  siteName: string;
  isOpen: boolean;
  onClose: () => void;
}

export function ScheduleItemSheet(props: Props) {
  const { schedule, isOpen, onClose } = props;
  const { LL } = useI18nContext();
  const actions = useStartStockAudit(props);
  const [isAsking, setIsAsking] = useState(false);
  // Stands after the hooks, because React needs the same hooks in each render and the schedule is
  // undefined until one is pressed.
  if (!schedule) return null;

  // `isBusy` disables the buttons whichever action runs; `isResetting` only decides which of them
  // shows the spinner.
  const { isBusy, isResetting } = actions;
  // The list item derives its offer in the same way, so both speak of the same state at the same
  // moment.
  const offer = getStockOffer(schedule, dayjs());
  // A schedule "Bar" with one of three audits done gets the title "Bar (1/3)"; an empty text
  // leaves the name alone.
  const counts = getCountsText(schedule);
  const texts = LL.inventory.schedules;
  const { deleteProgress } = LL.schedule.schedule;
  // False while a reset runs, as the spinner is then on the reset button.
  const startIcon = isBusy && !isResetting && <Spinner color="$shade0" />;
  return (
    <TitledSheet
      title={counts ? `${schedule.name} (${counts})` : schedule.name}
      isOpen={isOpen}
      onClose={onClose}
      pb="$tw4"
    >
      <YStack px="$tw4" gap="$tw4">
        <XStack flexWrap="wrap" gap="$tw2">
          <Tag>{texts.frequency[schedule.scheduleDetails.frequency]()}</Tag>
          <Tag>{texts.type[schedule.scheduleType]()}</Tag>
          <Tag>{getTimeText(schedule, LL)}</Tag>
        </XStack>
        <YStack gap="$tw2">
          <Text>{texts.scheduleProgress()}:</Text>
          <ProgressBar progress={getProgress(offer)} aria-label={texts.scheduleProgress()} />
        </YStack>
        {offer.kind === 'continue' && (
          <XStack gap="$tw3">
            <Button
              f={1}
              variant="outlined"
              disabled={isBusy}
              icon={isResetting && <Spinner />}
              onPress={() => setIsAsking(true)}
            >
              {LL.common.reset()}
            </Button>
            <Button f={1} disabled={isBusy} icon={startIcon} onPress={() => actions.proceed(schedule, offer.reportID)}>
              {LL.common.continue()}
            </Button>
            <ConfirmDialog
              open={isAsking}
              onOpenChange={setIsAsking}
              title={deleteProgress.title()}
              description={deleteProgress.description()}
              onConfirm={() => actions.reset(schedule, offer.reportID)}
            />
          </XStack>
        )}
        {offer.kind === 'check-in' && (
          <Button disabled={isBusy} icon={startIcon} onPress={() => actions.begin(schedule)}>
            {LL.common.checkIn()}
          </Button>
        )}
      </YStack>
    </TitledSheet>
  );
}
