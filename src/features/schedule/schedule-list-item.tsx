import { memo } from 'react';
import { StyleSheet } from 'react-native';

import { dayjs } from '@/domain/dates';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { ScheduleSiteStatus } from '@/domain/schedule-status';
import { textForCode } from '@/i18n/accessor';
import { useI18nContext } from '@/i18n/i18n-context';
import { color, ListItem, routerFonts } from '@/ui';
import { lineSign, mapPin } from '@/ui/line-sign';
import { plainText } from '@/ui/plain-look';
import { PlainText, PlainView } from '@/ui/plain-views';
import { CardBgColor } from '@/ui/tile-card';

// The row is the kit's, and what stands in it drawn without the kit's styles: a day has many rows, and a scroll must not
// wait for them.

/** What a row shows beside the statuses of its schedule. */
const ReportOfflineStatus = {
  /** The report is done and waits on the phone. */
  READY_TO_UPLOAD: 'ready-to-upload',
} as const;

const statusColors: { [status in string]?: string } = {
  completed: color.indicatorgreen,
  'in-progress': color.secondary,
  'not-started': color.neutralGray500,
  none: color.neutralGray400,
  overdue: color.indicatorred,
  'ready-to-upload': color.secondary,
};

type ProgressProps = Pick<SiteScheduleDetail, 'teamAuditDetails'> & {
  questionsAnswered?: number;
  totalQuestions?: number;
};

/** A team counts its sections. */
function SectionItemProgress({ questionsAnswered, totalQuestions, teamAuditDetails }: ProgressProps) {
  const { LL } = useI18nContext();
  const { completedSection, totalSection } = teamAuditDetails ?? {};
  const [count, total, unit] = totalSection
    ? [completedSection, totalSection, `${LL.schedule.status.sections()} `]
    : [questionsAnswered, totalQuestions, ''];
  return (
    <PlainText style={styles.detail}>
      {/* Servers may leave out each of them. */}
      {`${count || 0}${total ? `/${total}` : ''} ${unit}${LL.schedule.status.completed()}`}
    </PlainText>
  );
}

function Status({ status, isPendingUpload }: Pick<SiteScheduleDetail, 'status' | 'isPendingUpload'>) {
  const { LL } = useI18nContext();
  const isWaiting = isPendingUpload && status !== ScheduleSiteStatus.NOT_STARTED;
  const shown = isWaiting ? ReportOfflineStatus.READY_TO_UPLOAD : status;
  const look = statusColors[shown];
  // The server may know more statuses than the app.
  if (!look) return null;
  return (
    <PlainText style={styles.status} color={look}>
      {isWaiting ? LL.schedule.status.pendingUpload() : textForCode(LL.schedule.status, status)}
    </PlainText>
  );
}

/** A window may name its day itself. */
function withDay(time: string, date: string): string {
  const day = dayjs(date).format('D MMM YYYY');
  return time.includes(day) ? time : `${day}, ${time}`;
}

/** When, how far, where, and of which type. */
export function ScheduleDetails({
  scheduledDate,
  isOfEarlierDay,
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
  const time = scheduleDuration || LL.schedule.schedule.startAnytime();
  return (
    <>
      <PlainText style={styles.detail}>{isOfEarlierDay ? withDay(time, scheduledDate) : time}</PlainText>
      <SectionItemProgress
        questionsAnswered={totalAnswered}
        totalQuestions={totalQuestion}
        teamAuditDetails={teamAuditDetails}
      />
      <PlainView style={styles.line}>
        <PlainView style={styles.site}>
          <PlaceSign />
          <PlainText style={styles.siteName}>{siteName}</PlainText>
        </PlainView>
        {/* The server may know more types than the app. */}
        <PlainView style={styles[type] ?? styles.badge}>
          <PlainText style={styles.type}>{LL.schedule.type[type]()}</PlainText>
        </PlainView>
      </PlainView>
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
      <PlainView style={styles.head}>
        <PlainText style={styles.title}>{schedule.questionnaireName}</PlainText>
        <Status {...schedule} />
      </PlainView>
      <ScheduleDetails {...schedule} />
    </ListItem>
  );
});

const PlaceSign = lineSign(16, color.primary700, mapPin);

const line = { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 } as const;
const badge = { borderRadius: 100, paddingHorizontal: 6 };
const title = { ...plainText, ...routerFonts.bold, flex: 1, minWidth: 0 };

const styles = StyleSheet.create({
  line,
  head: { ...line, alignItems: 'flex-start' },
  title,
  status: { ...plainText, ...routerFonts.bold, fontSize: 12, lineHeight: 18 },
  detail: { ...plainText, fontSize: 12, lineHeight: 18, color: color.neutralGray600 },
  site: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 4 },
  siteName: { ...title, color: color.primary700 },
  badge,
  adhoc: { ...badge, backgroundColor: CardBgColor.BLUE },
  scheduled: { ...badge, backgroundColor: CardBgColor.PURPLE },
  team: { ...badge, backgroundColor: CardBgColor.LIGHT_GREEN },
  type: { ...plainText, ...routerFonts.bold, fontSize: 11, lineHeight: 16, color: color.shade0 },
});
