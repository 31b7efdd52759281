import { Stack } from 'expo-router';

import { InventoryPayoffScreen } from '@/features/inventory/payoff-screen';

export default function InventoryPayoffRoute() {
  return (
    <>
      <Stack.Screen options={{ gestureEnabled: false }} />
      <InventoryPayoffScreen />
    </>
  );
}
