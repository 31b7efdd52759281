/*
 * Turns the groups of a day into cards, each with a label, a look, a count and the filter that
 * opens its list. The way of grouping picks how a card is described, and one shared helper walks
 * through the groups and adds the count. Statuses and types have fixed looks; sites take turns
 * with the colours.
 */
import CircleAlert from 'lucide-react-native/icons/circle-alert';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CircleMinus from 'lucide-react-native/icons/circle-minus';
import CircleX from 'lucide-react-native/icons/circle-x';
import Clock from 'lucide-react-native/icons/clock';
import MapPin from 'lucide-react-native/icons/map-pin';
import SquareMenu from 'lucide-react-native/icons/square-menu';
import UserRound from 'lucide-react-native/icons/user-round';
import UsersRound from 'lucide-react-native/icons/users-round';
import { type ComponentType } from 'react';

import { type SiteScheduleDetail } from '@/domain/schedule';
import { textForCode } from '@/i18n/accessor';
import { type Translations } from '@/i18n/locales';
import { CardBgColor } from '@/ui/tile-card';

/** What opens the list of one group, in the names of the schedule screens' parameters. */
export interface GroupFilter {
  /**
   * The `viewBy` value of the grouping that the card came from. Of the fields below, a card sets
   * at most one.
   */
  originViewBy: string;
  siteIds?: string;
  statuses?: string;
  scheduleType?: string;
}

interface Look {
  color: (typeof CardBgColor)[keyof typeof CardBgColor];
  Icon: ComponentType<{ color?: string; size?: number }>;
}

/** One group of the day's audits. */
export interface ScheduleCard extends Look {
  label: string;
  count: number;
  filter: GroupFilter;
}

type Groups = Record<string, SiteScheduleDetail[]>;

const { PURPLE, GREEN, YELLOW, RED, BLUE, ORANGE } = CardBgColor;

/**
 * For a status or type that the maps don't hold, so that its group still gets a card.
 */
const otherLook: Look = { color: BLUE, Icon: SquareMenu };

const statusLooks = new Map<string, Look>([
  ['all', { color: PURPLE, Icon: SquareMenu }],
  ['completed', { color: GREEN, Icon: CircleCheck }],
  ['in-progress', { color: YELLOW, Icon: Clock }],
  ['missed', { color: RED, Icon: CircleX }],
  ['not-started', { color: BLUE, Icon: CircleMinus }],
  ['overdue', { color: ORANGE, Icon: CircleAlert }],
]);

const typeLooks = new Map<string, Look>([
  ['single', { color: PURPLE, Icon: UserRound }],
  ['team', { color: GREEN, Icon: UsersRound }],
]);

/**
 * The place of a site picks its colour: the seventh has place 6, and 6 % 6 = 0 makes it purple
 * again.
 */
const siteColors = [PURPLE, GREEN, YELLOW, RED, BLUE, ORANGE];

/** The cards of a grouped day; nothing for a view that shows its rows. */
export function getScheduleCards(viewBy: string, groups: Groups, LL: Translations): ScheduleCard[] | undefined {
  const cards = (describe: (key: string, rows: SiteScheduleDetail[], place: number) => Omit<ScheduleCard, 'count'>) =>
    Object.entries(groups).map(([key, rows], place) => ({ ...describe(key, rows, place), count: rows.length }));

  switch (viewBy) {
    case 'location':
      // The key is only the site's name, so the ID comes from the first row; this relies on a
      // group holding rows of one site. An empty group leaves `siteIds` undefined.
      return cards((name, [first], place) => ({
        label: name,
        color: siteColors[place % siteColors.length] ?? BLUE,
        Icon: MapPin,
        filter: { originViewBy: viewBy, siteIds: first?.siteID },
      }));
    case 'status':
      // The `all` card stands for no restriction, so its filter leaves `statuses` undefined
      // instead of passing the key on.
      return cards((status) => ({
        label: textForCode(LL.schedule.status, status),
        ...(statusLooks.get(status) ?? otherLook),
        filter: { originViewBy: viewBy, statuses: status === 'all' ? undefined : status },
      }));
    case 'scheduleType':
      return cards((type) => ({
        label: textForCode(LL.schedule.filter.scheduleType, type),
        ...(typeLooks.get(type) ?? otherLook),
        filter: { originViewBy: viewBy, scheduleType: type },
      }));
    default:
      // Differs from an empty array, which a grouped view without groups gives.
      return undefined;
  }
}
