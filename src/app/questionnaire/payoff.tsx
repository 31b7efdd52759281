import { Stack } from 'expo-router';

import { PlaceholderScreen } from '@/features/shell/placeholder-screen';

export default function QuestionnairePayoffRoute() {
  return (
    <>
      <Stack.Screen options={{ gestureEnabled: false }} />
      <PlaceholderScreen />
    </>
  );
}
