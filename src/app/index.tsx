import { Redirect } from 'expo-router';

import { ROUTE, ROUTE_NAME } from '@/services/navigation/routes';

export default function Index() {
  return <Redirect href={ROUTE[ROUTE_NAME.HOME]} />;
}
