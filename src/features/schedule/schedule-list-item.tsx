import MapPin from 'lucide-react-native/icons/map-pin';
import { memo } from 'react';

import { type SiteScheduleDetail } from '@/domain/schedule';
import { ScheduleSiteStatus } from '@/domain/schedule-status';
import { textForCode } from '@/i18n/accessor';
import { useI18nContext } from '@/i18n/i18n-context';
import { Caption, color, ListItem, styled, Text, View, XStack } from '@/ui';
import { CardBgColor } from '@/ui/tile-card';

/** What a row shows beside the statuses of its schedule. */
const ReportOfflineStatus = {
  /** The report is done and waits on the phone. */
  READY_TO_UPLOAD: 'ready-to-upload',
} as const;

const Row = styled(XStack, { alignItems: 'center', justifyContent: 'space-between', gap: '$tw2' });

const Details = styled(Caption, { fontWeight: '$regular', color: '$neutralGray600' });

const StatusBadge = styled(Caption, {
  variants: {
    status: {
      completed: { color: '$indicatorgreen' },
      'in-progress': { color: '$secondary' },
      'not-started': { color: '$neutralGray500' },
      none: { color: '$neutralGray400' },
      overdue: { color: '$indicatorred' },
      'ready-to-upload': { color: '$secondary' },
    },
  } as const,
});

const ScheduleTypeBadge = styled(View, {
  borderRadius: 100,
  paddingHorizontal: '$tw1.5',

  variants: {
    type: {
      adhoc: { backgroundColor: CardBgColor.BLUE },
      scheduled: { backgroundColor: CardBgColor.PURPLE },
      team: { backgroundColor: CardBgColor.LIGHT_GREEN },
    },
  } as const,
});

const ScheduleTypeText = styled(Text, {
  fontWeight: '$semiBold',
  fontSize: 11,
  lineHeight: 16,
  color: '$shade0',
});

type ProgressProps = Pick<SiteScheduleDetail, 'teamAuditDetails'> & {
  questionsAnswered?: number;
  totalQuestions?: number;
};

/** A team counts its sections. */
function SectionItemProgress({ questionsAnswered = 0, totalQuestions = 0, teamAuditDetails }: ProgressProps) {
  const { LL } = useI18nContext();
  const { completedSection, totalSection } = teamAuditDetails ?? {};
  const completed = LL.schedule.status.completed();
  return (
    <Details>
      {completedSection !== undefined && totalSection !== undefined
        ? `${completedSection}/${totalSection} ${LL.schedule.status.sections()} ${completed}`
        : `${questionsAnswered}/${totalQuestions} ${completed}`}
    </Details>
  );
}

const knownStatuses: string[] = Object.values(ScheduleSiteStatus);

function Status({ status, isPendingUpload }: Pick<SiteScheduleDetail, 'status' | 'isPendingUpload'>) {
  const { LL } = useI18nContext();
  if (isPendingUpload && status !== ScheduleSiteStatus.NOT_STARTED) {
    return <StatusBadge status={ReportOfflineStatus.READY_TO_UPLOAD}>{LL.schedule.status.pendingUpload()}</StatusBadge>;
  }
  // The server may know more statuses than the app.
  if (!knownStatuses.includes(status)) return null;
  return <StatusBadge status={status}>{textForCode(LL.schedule.status, status)}</StatusBadge>;
}

/** When, how far, where, and of which type. */
export function ScheduleDetails({
  scheduleDuration,
  totalAnswered,
  totalQuestion,
  teamAuditDetails,
  siteName,
  auditType,
  scheduleType,
}: SiteScheduleDetail) {
  const { LL } = useI18nContext();
  const type = auditType === 'team' ? 'team' : scheduleType;
  return (
    <>
      <Details>{scheduleDuration || LL.schedule.schedule.startAnytime()}</Details>
      <SectionItemProgress
        questionsAnswered={totalAnswered}
        totalQuestions={totalQuestion}
        teamAuditDetails={teamAuditDetails}
      />
      <Row>
        <XStack f={1} miw={0} ai="center" gap="$tw1">
          <MapPin size={16} color={color.primary700} />
          <Text bold f={1} miw={0} color="$primary700">
            {siteName}
          </Text>
        </XStack>
        <ScheduleTypeBadge type={type}>
          <ScheduleTypeText>{LL.schedule.type[type]()}</ScheduleTypeText>
        </ScheduleTypeBadge>
      </Row>
    </>
  );
}

interface Props {
  schedule: SiteScheduleDetail;
  /** Without it the row can't be pressed. */
  onPress?: (schedule: SiteScheduleDetail) => void;
  hasLineAbove?: boolean;
}

/** One audit in a schedule list. */
export const ScheduleListItem = memo(function ScheduleListItem({ schedule, onPress, hasLineAbove = false }: Props) {
  return (
    <ListItem
      fd="column"
      ai="stretch"
      gap="$tw0.5"
      py="$tw3"
      borderTopWidth={hasLineAbove ? 1 : 0}
      boc="$neutralGray200"
      pressStyle={onPress && { backgroundColor: '$primary50' }}
      onPress={onPress && (() => onPress(schedule))}
    >
      <Row ai="flex-start">
        <Text f={1} miw={0} bold>
          {schedule.questionnaireName}
        </Text>
        <Status {...schedule} />
      </Row>
      <ScheduleDetails {...schedule} />
    </ListItem>
  );
});
