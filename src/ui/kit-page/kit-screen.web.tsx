/*
 * Puts all groups of examples on one scrolling page, for the web only: the bundler picks this
 * module there by its `.web` suffix, and the plain one elsewhere. The groups take no props and
 * keep their own state, so they can be reordered or removed one by one. Both modules have to
 * export a `KitScreen` that takes children, since the importer can't tell which it gets.
 */
import { router } from 'expo-router';
import { type PropsWithChildren } from 'react';

import { Screen, ScreenHeader, ScrollView, YStack } from '@/ui';

import { ButtonExamples } from './button-examples';
import { CalendarExamples } from './calendar-examples';
import { ChoiceExamples } from './choice-examples';
import { ControlExamples } from './control-examples';
import { DateExamples } from './date-examples';
import { Group } from './examples';
import { FormExamples } from './form-examples';
import { InputExamples } from './input-examples';
import { ListExamples } from './list-examples';
import { NoticeExamples } from './notice-examples';
import { OverlayExamples } from './overlay-examples';
import { SelectorExamples } from './selector-examples';
import { SettingExamples } from './setting-examples';
import { ListRowSpeed } from './speed-example';
import { TextExamples } from './text-examples';

/** Each component of the kit in each of its looks. `children` are further things whose speed is measured. */
export function KitScreen({ children }: PropsWithChildren) {
  // The header stands outside the `ScrollView`, so it stays while the examples scroll. The back
  // button goes to the start page and not back in the history, so it also works when this page was
  // the first to be opened.
  return (
    <Screen>
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={() => router.navigate('/')} />
        <ScreenHeader.Title>The kit</ScreenHeader.Title>
      </ScreenHeader>
      <ScrollView>
        <YStack gap="$tw8" p="$tw4" pb="$tw20">
          <TextExamples />
          <ButtonExamples />
          <ChoiceExamples />
          <InputExamples />
          <ControlExamples />
          <ListExamples />
          <SettingExamples />
          <NoticeExamples />
          <SelectorExamples />
          <FormExamples />
          <CalendarExamples />
          <DateExamples />
          <OverlayExamples />
          <Group name="Speed">
            <ListRowSpeed />
            {children}
          </Group>
        </YStack>
      </ScrollView>
    </Screen>
  );
}
