import { Stack } from 'expo-router';

import { ReportHomeScreen } from '@/features/report/report-home-screen';

export default function ReportRoute() {
  return (
    <>
      <Stack.Screen options={{ title: 'My Report' }} />
      <ReportHomeScreen />
    </>
  );
}
