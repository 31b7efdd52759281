import { Stack } from 'expo-router';

import { PlaceholderScreen } from '@/features/shell/placeholder-screen';

export default function ReportRoute() {
  return (
    <>
      <Stack.Screen options={{ title: 'My Report' }} />
      <PlaceholderScreen />
    </>
  );
}
