import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { type PayoffData, readPayoff } from '@/audits/submission/payoff-data';
import { dayjs } from '@/domain/dates';
import { NpsGoogleTagManagerSource } from '@/domain/nps';
import { LeaveReport } from '@/features/questionnaire/leave-report';
import { PayoffFrame } from '@/features/review/payoff-frame';
import { useI18nContext } from '@/i18n/i18n-context';
import { padZeroes } from '@/services/files/file-names';
import { returnTo } from '@/services/navigation/open-screen';
import { ROUTE } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { npsController } from '@/services/nps-controller';
import { color, Text, XStack, YStack } from '@/ui';
import { FlagVariant } from '@/ui/glyphs';

const TIME = 'hh:mm A Z';

/** In the phone's time zone. What isn't such a time is shown as it came. */
function toLocalTime(timeOfVisit = ''): string {
  const moment = dayjs(timeOfVisit, TIME);
  return moment.isValid() ? moment.format(TIME) : timeOfVisit;
}

/** Ends an audit: it is with the server now. The only way on is the schedule list. */
export function PayoffScreen() {
  const payoff = readPayoff(useRouter().query.data);
  return payoff ? <Payoff payoff={payoff} /> : <LeaveReport />;
}

function Payoff({ payoff }: { payoff: PayoffData }) {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.payoff;
  const goHome = () => {
    returnTo(ROUTE.schedules);
    void scheduleListController.invalidateScheduleQueries();
  };
  npsController.useTriggerWithEffect();

  return (
    <PayoffFrame
      siteName={payoff.siteName}
      rows={[
        { label: texts.dateOfVisit(), value: payoff.dateOfVisit },
        { label: texts.timeOfVisit(), value: toLocalTime(payoff.timeOfVisit) },
        { label: texts.duration(), value: payoff.duration },
      ]}
      onLeave={() => void npsController.trigger(NpsGoogleTagManagerSource.SINGLE_AUDIT, goHome)}
      onBack={goHome}
    >
      <XStack gap="$tw2">
        {(['red', 'yellow', 'green'] as const).map((flag) => (
          <YStack key={flag} f={1} mih={88} p="$tw1" ai="center" jc="center" br="$tw3" bg={`$indicator${flag}`}>
            <XStack ai="center" gap="$tw1">
              <FlagVariant size={22} color={color.shade0} />
              <Text color="$shade0" fontSize={26} lineHeight={36} bold>
                {padZeroes(payoff.flagCount?.[flag] ?? 0, 2)}
              </Text>
            </XStack>
            <Text color="$shade0" caption bold ta="center">
              {LL.questionnaire.flag[flag]()}
            </Text>
          </YStack>
        ))}
      </XStack>
    </PayoffFrame>
  );
}
