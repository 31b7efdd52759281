import { Slot } from 'expo-router';

import { AuthLayout } from '@/features/auth/auth-layout';

export default function Layout() {
  return (
    <AuthLayout>
      <Slot />
    </AuthLayout>
  );
}
