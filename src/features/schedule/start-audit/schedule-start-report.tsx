import { ScheduleDetails } from '@/features/schedule/schedule-list-item';
import { useI18nContext } from '@/i18n/i18n-context';
import { organizationSettingsController } from '@/services/organization/organization-settings';
import { Alert, Sheet, Spinner, XStack, YStack } from '@/ui';

import { LocationInfo } from './location-info';
import { StartButtons } from './start-buttons';
import { type StartReportController, useStartReportController } from './start-report-controller';
import { hideStartReportConfirmation } from './start-sheet-state';

/** The sheet in which an audit is begun, or gone on with. Each schedule screen draws one. */
export function ScheduleStartReport() {
  const controller = useStartReportController();
  return (
    <Sheet
      modal
      dismissOnSnapToBottom
      unmountChildrenWhenHidden
      snapPointsMode="fit"
      open={controller.isOpen}
      onOpenChange={(isOpen: boolean) => !isOpen && hideStartReportConfirmation()}
    >
      <Sheet.Overlay />
      <Sheet.Frame>
        <Audit controller={controller} />
      </Sheet.Frame>
    </Sheet>
  );
}

type Props = { controller: StartReportController };

function Audit({ controller }: Props) {
  // A row that has left the list still has its name here.
  const schedule = controller.schedule ?? controller.selectedSchedule;
  if (!schedule) return null;
  return (
    <>
      <Sheet.Header pb="$tw2">
        <Sheet.Title numberOfLines={undefined}>{schedule.questionnaireName}</Sheet.Title>
        <Sheet.CloseButton />
      </Sheet.Header>
      <YStack px="$tw4" pb="$tw4" gap="$tw2">
        <ScheduleDetails {...schedule} />
        <YStack pt="$tw2">
          <Footer controller={controller} />
        </YStack>
      </YStack>
    </>
  );
}

/** Nothing can be done without a true position. */
function Footer({ controller }: Props) {
  const { LL } = useI18nContext();
  const { location, refusal } = controller;
  const { isMocked, isLocationAcquired } = location;
  const { data: organization, isSuccess } = organizationSettingsController.useFeaturesQuery();
  const isForTeams = organization?.features?.devFeatures?.teamAudit?.TEAM_AUDIT_CHECKIN;
  if (controller.schedule?.auditType === 'team' && isSuccess && !isForTeams) {
    return (
      <Alert variant="warning">
        <Alert.Icon />
        <Alert.Text>{LL.schedule.schedule.teamAudit.notInOrganization()}</Alert.Text>
      </Alert>
    );
  }
  if (isMocked) {
    return (
      <Alert variant="error" role="alert">
        <Alert.Icon />
        <Alert.Text>{LL.common.locationMocked()}</Alert.Text>
      </Alert>
    );
  }
  if (!isLocationAcquired) {
    return (
      <YStack gap="$tw4">
        <LocationInfo />
        <Spinner size="large" color="$primary" />
      </YStack>
    );
  }
  return (
    <YStack gap="$tw3">
      {/* A toast says it aloud already. */}
      {refusal && (
        <Alert variant="error">
          <Alert.Icon />
          <Alert.Text>{refusal}</Alert.Text>
        </Alert>
      )}
      <XStack gap="$tw3">
        <StartButtons controller={controller} />
      </XStack>
    </YStack>
  );
}
