import { LinearGradient } from 'expo-linear-gradient';
import Check from 'lucide-react-native/icons/check';
import { type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useI18nContext } from '@/i18n/i18n-context';
import { type Motion } from '@/platform/contracts';
import { useSetTimeoutEffect } from '@/services/navigation/set-timeout-effect';
import { Button, Card, color, H1, Screen, ScrollView, Separator, Spinner, Text, XStack, YStack } from '@/ui';
import { useBackPress } from '@/ui/use-back-press';
import { useRoomForTexts } from '@/ui/use-room-for-texts';
import { WavingSign } from '@/ui/waving-sign';

/** A second press of a hurried finger would hit what lies beneath. */
const DOUBLE_PRESS_MS = 300;

/** The mark swells a little whenever a wave leaves. */
const beat: Motion = (moment) => ({ scale: 1 + 0.08 * Math.max(0, Math.sin(4 * Math.PI * moment)) ** 2 });

interface Props {
  siteName?: string;
  /** What is known of the visit. Those without a value are left out. */
  rows: { label: string; value?: string | number }[];
  /** Called by the button. May take a while. */
  onLeave: () => void;
  /** Called by Android's back button. */
  onBack: () => void;
  /** Stands above the rows. */
  children?: ReactNode;
  /** Stands below them. */
  footer?: ReactNode;
}

/** Ends an audit of any kind: it is with the server now. */
export function PayoffFrame({ siteName, rows, onLeave, onBack, children, footer }: Props) {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.payoff;
  const { top } = useSafeAreaInsets();
  const { setTimeout } = useSetTimeoutEffect();
  const [leaving, setLeaving] = useState<'pressed' | 'waiting'>();
  const leave = () => {
    if (leaving) return;
    setLeaving('pressed');
    setTimeout(() => {
      setLeaving('waiting');
      onLeave();
    }, DOUBLE_PRESS_MS);
  };
  // Whoever has pressed the button is on the way already.
  useBackPress(true, () => {
    if (!leaving) onBack();
  });
  const hasRoom = useRoomForTexts() >= 700;
  const known = rows.filter(({ value = '' }) => value !== '');

  return (
    <Screen maw="100%">
      <LinearGradient colors={[color.primary600, color.primary300]} style={StyleSheet.absoluteFill} />
      <ScrollView
        f={1}
        contentContainerStyle={{ flexGrow: 1, justifyContent: 'center', padding: 16, paddingTop: top + 24 }}
      >
        <YStack gap="$tw6" w="100%" maw="$form" als="center">
          <YStack ai="center" gap="$tw2">
            <WavingSign icon={Check} size={hasRoom ? 120 : 64} ground="primary" motion={beat} />
            <H1 color="$shade0" ta="center">
              {texts.reportSubmitted()}!
            </H1>
            {!!siteName && (
              <Text color="$shade0" ta="center">
                {siteName}
              </Text>
            )}
          </YStack>
          <Card elevate>
            <Text ta="center">{texts.generatingReport()}</Text>
            {children}
            {known.length > 0 && (
              <YStack>
                {known.map(({ label, value }, place) => (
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
            )}
            {footer}
          </Card>
        </YStack>
      </ScrollView>
      <YStack px="$tw4" pt="$tw2" pb="$tw4">
        <Button
          variant="outlined"
          w="100%"
          maw="$form"
          als="center"
          disabled={leaving !== undefined}
          icon={leaving === 'waiting' && <Spinner color="$primary" />}
          onPress={leave}
        >
          {texts.gotIt()}
        </Button>
      </YStack>
    </Screen>
  );
}
