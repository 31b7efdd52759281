import { LinearGradient } from 'expo-linear-gradient';
import CircleCheckBig from 'lucide-react-native/icons/circle-check-big';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { type PayoffData, readPayoff } from '@/audits/submission/payoff-data';
import { dayjs } from '@/domain/dates';
import { LeaveReport } from '@/features/questionnaire/leave-report';
import { useI18nContext } from '@/i18n/i18n-context';
import { padZeroes } from '@/services/files/file-names';
import { returnTo } from '@/services/navigation/open-screen';
import { ROUTE } from '@/services/navigation/routes';
import { useSetTimeoutEffect } from '@/services/navigation/set-timeout-effect';
import { useRouter } from '@/services/navigation/use-router';
import { npsController } from '@/services/nps-controller';
import { Button, Card, color, H1, Screen, ScrollView, Separator, Text, XStack, YStack } from '@/ui';
import { FlagVariant } from '@/ui/glyphs';
import { useBackPress } from '@/ui/use-back-press';

const TIME = 'hh:mm A Z';
/** A second press of a hurried finger would hit what lies beneath. */
const DOUBLE_PRESS_MS = 300;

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
  const { top, bottom } = useSafeAreaInsets();
  const { setTimeout } = useSetTimeoutEffect();
  const [isLeaving, setIsLeaving] = useState(false);
  const goHome = () => {
    returnTo(ROUTE.schedules);
    void scheduleListController.invalidateScheduleQueries();
  };
  useBackPress(true, goHome);
  const press = () => {
    setIsLeaving(true);
    setTimeout(() => npsController.trigger(goHome), DOUBLE_PRESS_MS);
  };

  const rows = [
    [texts.dateOfVisit(), payoff.dateOfVisit],
    [texts.timeOfVisit(), toLocalTime(payoff.timeOfVisit)],
    [texts.duration(), payoff.duration],
  ].filter(([, value]) => value);
  return (
    <Screen maw="100%">
      <LinearGradient colors={[color.primary600, color.primary300]} style={StyleSheet.absoluteFill} />
      <ScrollView
        f={1}
        contentContainerStyle={{ flexGrow: 1, justifyContent: 'center', padding: 16, paddingTop: top + 24 }}
      >
        <YStack gap="$tw6" w="100%" maw="$form" als="center">
          <YStack ai="center" gap="$tw2">
            <CircleCheckBig size={88} color={color.shade0} />
            <H1 color="$shade0" ta="center">
              {texts.reportSubmitted()}!
            </H1>
            {!!payoff.siteName && (
              <Text color="$shade0" ta="center">
                {payoff.siteName}
              </Text>
            )}
          </YStack>
          <Card elevate>
            <Text ta="center">{texts.generatingReport()}</Text>
            <XStack gap="$tw2">
              {(['red', 'yellow', 'green'] as const).map((flag) => (
                <YStack key={flag} f={1} h={88} ai="center" jc="center" br="$tw3" bg={`$indicator${flag}`}>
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
            <YStack>
              {rows.map(([label, value], place) => (
                <YStack key={label}>
                  {place > 0 && <Separator />}
                  <XStack jc="space-between" gap="$tw3" py="$tw2">
                    <Text bold>{label}</Text>
                    <Text fs={1} ta="right">
                      {value}
                    </Text>
                  </XStack>
                </YStack>
              ))}
            </YStack>
          </Card>
        </YStack>
      </ScrollView>
      <YStack px="$tw4" pt="$tw2" pb={bottom + 16}>
        <Button variant="outlined" w="100%" maw="$form" als="center" disabled={isLeaving} onPress={press}>
          {texts.gotIt()}
        </Button>
      </YStack>
    </Screen>
  );
}
