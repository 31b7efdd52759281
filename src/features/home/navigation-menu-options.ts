import Archive from 'lucide-react-native/icons/archive';
import CalendarDays from 'lucide-react-native/icons/calendar-days';
import ClipboardX from 'lucide-react-native/icons/clipboard-x';
import Files from 'lucide-react-native/icons/files';
import House from 'lucide-react-native/icons/house';
import Images from 'lucide-react-native/icons/images';
import Package from 'lucide-react-native/icons/package';
import { type ComponentType } from 'react';

import { ROUTE, ROUTE_NAME } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';

export type AreaIcon = ComponentType<{ size?: number; color?: string }>;

/** The main areas, in the order of the tab strip and the go-to menu. The label of each is `LL.common[name]`. */
const areas = [
  { name: ROUTE_NAME.HOME, path: ROUTE.home, Icon: House },
  { name: ROUTE_NAME.SCHEDULES, path: ROUTE.schedules, Icon: CalendarDays },
  { name: ROUTE_NAME.REPORTS, path: ROUTE.reports, Icon: Files },
  { name: ROUTE_NAME.ISSUES, path: ROUTE.issues, Icon: ClipboardX },
  { name: ROUTE_NAME.REPOSITORY, path: ROUTE.fileRepo, Icon: Archive },
  { name: ROUTE_NAME.GALLERY, path: ROUTE.gallery, Icon: Images },
  { name: ROUTE_NAME.INVENTORY, path: ROUTE.inventory, Icon: Package },
] as const satisfies readonly { name: string; path: string; Icon: AreaIcon }[];

export type Area = (typeof areas)[number];

export const iconOf = Object.fromEntries(areas.map(({ name, Icon }) => [name, Icon])) as Record<Area['name'], AreaIcon>;

export function useNavigationMenuOptions() {
  const { pathname } = useRouter();
  return {
    enabledTabNavigationMenuOptions: areas,
    /** All but the one that is open. */
    enabledNavigationMenuOptions: (): Area[] => areas.filter(({ path }) => path !== pathname),
  };
}
