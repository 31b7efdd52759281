import { Redirect } from 'expo-router';
import { type PropsWithChildren } from 'react';

/** The page is for those who build the app, so phones don't show it. */
export function KitScreen(_: PropsWithChildren) {
  return <Redirect href="/" />;
}
