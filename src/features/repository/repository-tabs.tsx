/*
 * Shows the repository's tabs in two places: a footer with two buttons, and a menu behind a button
 * with four more entries. Both draw label and icon from one table and read the open tab from
 * useRepositoryPlace, so they agree on what is open without state of their own. A press goes back
 * through openTab, except for the dashboard, which is a route and is pushed on the router.
 */
import Archive from 'lucide-react-native/icons/archive';
import Clock from 'lucide-react-native/icons/clock';
import EllipsisVertical from 'lucide-react-native/icons/ellipsis-vertical';
import HardDrive from 'lucide-react-native/icons/hard-drive';
import Search from 'lucide-react-native/icons/search';
import Star from 'lucide-react-native/icons/star';
import Trash from 'lucide-react-native/icons/trash-2';
import Users from 'lucide-react-native/icons/users';

import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { Button, color, ListItem, Text, XStack } from '@/ui';
import { OptionMenu } from '@/ui/option-menu';
import { chosenState, Pressable } from '@/ui/pressable';

import { useRepositoryPlace } from './repository-place';

/**
 * Reads the labels at each call, so they follow the language of the i18n context. The keys are the
 * values with which the footer and the menu index the table; a key renamed here has to change in
 * their lists too.
 */
export function useRepositoryTabOptions() {
  const { common, repository } = useI18nContext().LL;
  const texts = repository.tab;
  return {
    myFiles: { label: texts.myFiles(), Icon: Archive },
    sharedWithMe: { label: texts.shared(), Icon: Users },
    recent: { label: texts.recent(), Icon: Clock },
    starred: { label: texts.starred(), Icon: Star },
    trash: { label: texts.trash(), Icon: Trash },
    search: { label: common.search(), Icon: Search },
    dashboard: { label: texts.storage(), Icon: HardDrive },
  };
}

/** The two places where people keep their files. A press on the open one leads back to its top. */
export function RepositoryFooter() {
  const { tab, openTab } = useRepositoryPlace();
  const tabs = useRepositoryTabOptions();
  return (
    <XStack borderTopWidth={1} boc="$neutralGray200" bg="$shade0">
      {(['myFiles', 'sharedWithMe'] as const).map((value) => {
        const { label, Icon } = tabs[value];
        // With another tab open, say 'recent', this is false for both values and neither button is
        // marked.
        const isOpen = value === tab;
        return (
          <Pressable
            key={value}
            f={1}
            h={44}
            gap="$tw2"
            focusVisibleStyle={{ outlineOffset: -2 }}
            onPress={() => openTab(value)}
            {...chosenState(isOpen)}
          >
            <Icon size={18} color={isOpen ? color.primary : color.neutralGray500} />
            <Text bold color={isOpen ? '$primary' : '$neutralGray500'}>
              {label}
            </Text>
          </Pressable>
        );
      })}
    </XStack>
  );
}

/** The ways to the other tabs, and to the storage. */
export function RepositoryTabSelector() {
  const { LL } = useI18nContext();
  const { push } = useRouter();
  const { tab, openTab } = useRepositoryPlace();
  const tabs = useRepositoryTabOptions();
  return (
    <OptionMenu
      title={LL.common.fileRepo()}
      trigger={
        <Button
          variant="ghost"
          p="$tw3"
          testID="repo-show-more-btn"
          aria-label={`${LL.common.more()}: ${LL.common.fileRepo()}`}
        >
          <Button.Icon>
            <EllipsisVertical size={20} />
          </Button.Icon>
        </Button>
      }
      value={tab}
      options={(['recent', 'starred', 'trash', 'dashboard'] as const).map((value) => {
        // The menu takes its entries in the order of the array above, not in that of the table.
        const { label, Icon } = tabs[value];
        return {
          value,
          label,
          icon: (
            <ListItem.Icon>
              <Icon />
            </ListItem.Icon>
          ),
        };
      })}
      onSelect={(value) => {
        // The dashboard has to be sorted out first: it would pass the second test and reach
        // openTab, though it is a screen and not a tab. The two values of the footer are left to
        // the footer's own buttons.
        if (value === 'dashboard') push('/repository/dashboard');
        else if (value !== 'myFiles' && value !== 'sharedWithMe') openTab(value);
      }}
    />
  );
}
