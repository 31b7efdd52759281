import { Redirect } from 'expo-router';

/** The page is for those who build the app, so phones don't show it. */
export function KitScreen() {
  return <Redirect href="/" />;
}
