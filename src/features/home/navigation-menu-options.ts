/*
 * Turns one table of icons into the list of main areas, which the hook hands out whole or without
 * the open one. A key of the table also finds the area's path and its label, so a new area needs
 * all three.
 */
import Archive from 'lucide-react-native/icons/archive';
import CalendarDays from 'lucide-react-native/icons/calendar-days';
import ClipboardX from 'lucide-react-native/icons/clipboard-x';
import Files from 'lucide-react-native/icons/files';
import House from 'lucide-react-native/icons/house';
import Images from 'lucide-react-native/icons/images';
import Package from 'lucide-react-native/icons/package';
import { type ComponentType } from 'react';

import { ROUTE, ROUTE_NAME, type RouteName } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';

export type AreaIcon = ComponentType<{ size?: number; color?: string }>;

/** The main areas, in the order of the tab strip and the go-to menu. */
export const areaIcons = {
  [ROUTE_NAME.HOME]: House,
  [ROUTE_NAME.SCHEDULES]: CalendarDays,
  [ROUTE_NAME.REPORTS]: Files,
  [ROUTE_NAME.ISSUES]: ClipboardX,
  [ROUTE_NAME.REPOSITORY]: Archive,
  [ROUTE_NAME.GALLERY]: Images,
  [ROUTE_NAME.INVENTORY]: Package,
} satisfies { [Name in RouteName]?: AreaIcon };

/**
 * `satisfies` checks the names without widening them, so this is the union of the areas listed
 * above and not of all routes.
 */
export type AreaName = keyof typeof areaIcons;

/** The label is `LL.common[name]`. */
export interface Area {
  name: AreaName;
  path: string;
  Icon: AreaIcon;
}

/**
 * `Object.keys` follows the order in which the table is written, so moving a line there moves the
 * entry in the menus.
 */
const areas = (Object.keys(areaIcons) as AreaName[]).map((name): Area => ({
  name,
  path: ROUTE[name],
  Icon: areaIcons[name],
}));

/**
 * Whole paths are compared, so on a screen deeper inside an area that area stays in the list.
 */
export function useNavigationMenuOptions() {
  const { pathname } = useRouter();
  return {
    enabledTabNavigationMenuOptions: areas,
    /** All but the one that is open. */
    enabledNavigationMenuOptions: () => areas.filter(({ path }) => path !== pathname),
  };
}
