/*
 * Puts the search field of the issue list together with what stands beside it, which depends on
 * whether issues are being ticked. Outside selecting, that is the way to the filter screen and a
 * menu that starts selecting or marks issues as read or unread. While selecting, both give way to
 * a cancel button that drops the ticks. The menu works on the issues it is handed, so rows still
 * to be loaded are not in its requests.
 */
import EllipsisVertical from 'lucide-react-native/icons/ellipsis-vertical';
import ListChecks from 'lucide-react-native/icons/list-checks';
import Mail from 'lucide-react-native/icons/mail';
import MailOpen from 'lucide-react-native/icons/mail-open';

import { type Issue } from '@/domain/issue';
import { ListSearchBar } from '@/features/filtering/list-search-bar';
import { useUpdateReadStatus } from '@/features/issues/data/issue-mutations';
import { useIssueParams, useSearchParamController } from '@/features/issues/data/issue-params';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useRouter } from '@/services/navigation/use-router';
import { Button, ListItem } from '@/ui';
import { OptionMenu } from '@/ui/option-menu';

import { type IssueSelection } from './selection';

interface Props {
  /** The loaded ones. */
  issues: readonly Issue[];
  selection: IssueSelection;
}

/** The search, and either the ways to filter and to do more, or the way out of selecting. */
export function IssueSearchBar({ issues, selection: { isSelecting, start, stop } }: Props) {
  const { LL } = useI18nContext();
  const { push } = useRouter();
  const { params } = useIssueParams();
  // On the way to the filter screen, search comes after the spread of params, so the text handed
  // over by the bar wins over the one in the address.
  return (
    <ListSearchBar
      param={useSearchParamController()}
      placeholder={LL.issue.issues.searchBar.placeholder()}
      filterID="issue-filter-btn"
      openFilter={
        isSelecting ? undefined : (search) => push({ pathname: '/issues/filter-option', query: { ...params, search } })
      }
    >
      {isSelecting ? (
        <Button variant="link" px="$tw2" onPress={stop}>
          {LL.common.cancel()}
        </Button>
      ) : (
        <MoreMenu issues={issues} onSelectIssues={start} />
      )}
    </ListSearchBar>
  );
}

function MoreMenu({ issues, onSelectIssues }: { issues: readonly Issue[]; onSelectIssues: () => void }) {
  const { LL } = useI18nContext();
  const texts = LL.issue.issues.filter;
  const { mutate } = useUpdateReadStatus();
  const { runWithConnectivityCheck } = useConnectivity();
  // An issue without an unreadStatus counts as read. Of three issues with true, false and none,
  // the first goes to unread and the other two to read.
  const idsWhere = (isUnread: boolean) =>
    issues.filter(({ unreadStatus = false }) => unreadStatus === isUnread).map(({ issueID }) => issueID);
  const unread = idsWhere(true);
  const read = idsWhere(false);
  // The keys have to match the option values below, because onSelect looks the action up by them.
  // runWithConnectivityCheck gives a function back, so building this object on each render sends
  // nothing.
  const actions = {
    select: onSelectIssues,
    read: runWithConnectivityCheck(() => mutate({ issueIDs: unread, hasRead: true })),
    unread: runWithConnectivityCheck(() => mutate({ issueIDs: read, hasRead: false })),
  };

  const icon = (Icon: typeof Mail) => (
    <ListItem.Icon>
      <Icon />
    </ListItem.Icon>
  );
  return (
    <OptionMenu
      title={LL.common.more()}
      trigger={
        <Button variant="ghost" ml={-8} p="$tw3" testID="show-more-hamburger-menu" aria-label={LL.common.more()}>
          <Button.Icon>
            <EllipsisVertical size={20} />
          </Button.Icon>
        </Button>
      }
      options={[
        { value: 'select', label: texts.selectIssues(), icon: icon(ListChecks), disabled: issues.length === 0 },
        { value: 'read', label: texts.markAllAsRead(), icon: icon(MailOpen), disabled: unread.length === 0 },
        { value: 'unread', label: texts.markAllAsUnread(), icon: icon(Mail), disabled: read.length === 0 },
      ]}
      onSelect={(action: keyof typeof actions) => actions[action]()}
    />
  );
}
