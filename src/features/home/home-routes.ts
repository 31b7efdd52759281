import { ROUTE, ROUTE_NAME, type RouteName } from '@/services/navigation/routes';

/** Entries of the menus that open without a look at the network. */
export const AVAILABLE_OFFLINE_ROUTE_NAME: readonly RouteName[] = [
  ROUTE_NAME.HOME,
  ROUTE_NAME.OVERVIEW,
  ROUTE_NAME.SCHEDULES,
];

/** Leads to the home page. */
const HOME_INDEX = '/home/index';

/** Screens of the home area that work in offline mode. */
export const AVAILABLE_OFFLINE_ROUTE: readonly string[] = [
  HOME_INDEX,
  ...AVAILABLE_OFFLINE_ROUTE_NAME.map((name) => ROUTE[name]),
];

/** Screens of the home area without the tab strip. */
export const NO_TAB_NAVIGATION: readonly string[] = [HOME_INDEX, ROUTE.home, ROUTE.overview, ROUTE.lms];
