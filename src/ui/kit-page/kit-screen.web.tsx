import { router } from 'expo-router';

import { Screen, ScreenHeader, ScrollView, YStack } from '@/ui';

import { ButtonExamples } from './button-examples';
import { InputExamples } from './input-examples';
import { OverlayExamples } from './overlay-examples';
import { TextExamples } from './text-examples';

/** Each component of the kit in each of its looks. */
export function KitScreen() {
  return (
    <Screen>
      <ScreenHeader h={60}>
        <ScreenHeader.BackButton onPress={() => router.navigate('/')} />
        <ScreenHeader.Title>The kit</ScreenHeader.Title>
      </ScreenHeader>
      <ScrollView>
        <YStack gap="$tw8" p="$tw4" pb="$tw20" w="100%" maw={720} als="center">
          <TextExamples />
          <ButtonExamples />
          <InputExamples />
          <OverlayExamples />
        </YStack>
      </ScrollView>
    </Screen>
  );
}
