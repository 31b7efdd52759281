import { Stack } from 'expo-router';

import { PayoffScreen } from '@/features/questionnaire/review/payoff-screen';

export default function QuestionnairePayoffRoute() {
  return (
    <>
      <Stack.Screen options={{ gestureEnabled: false }} />
      <PayoffScreen />
    </>
  );
}
