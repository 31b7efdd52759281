/*
 * Shows one issue under a header, with a tab for its details and one for its activity. The ID from
 * the route feeds both queries; the issue that comes back goes to the tabs together with its
 * pending changes, and its unread flag goes to a hook that reports it as read. Until there is an
 * issue, a notice with a retry takes the place of the tabs.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { ListNotice } from '@/features/filtering/list-notice';
import { IssueActivity } from '@/features/issues/activity/issue-activity';
import { useIssueStream } from '@/features/issues/activity/issue-messages';
import { useUpdateReadStatusInvisibe } from '@/features/issues/data/issue-mutations';
import { useGetIssueApprovalDetails, useIssueQuery } from '@/features/issues/data/issue-queries';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useRouter } from '@/services/navigation/use-router';
import { npsController } from '@/services/nps-controller';
import { useListState } from '@/services/query/list-state';
import { Screen, ScreenHeader, Tabs, YStack } from '@/ui';

import { IssueDetailTab } from './issue-detail-tab';
import { type IssueEditorProps } from './use-change-issue';

/** One issue, named by the address. */
export function IssueDetailsScreen() {
  const { query, back } = useRouter();
  // The parameter may be a string, a list or absent: 'a' and ['a', 'b'] both give 'a', while
  // nothing or an empty list gives ''.
  const issueID = [query.issueID ?? ''].flat()[0] ?? '';
  const { LL } = useI18nContext();
  const { issue, changing, query: issueQuery } = useIssueQuery(issueID);
  // Its tabs need both: neither waits for the other.
  useGetIssueApprovalDetails(issueID);
  const { runWithConnectivityCheck } = useConnectivity();
  const state = useListState(issueQuery);
  useMarkAsRead(issueID, issue?.unreadStatus);
  npsController.useTriggerWithEffect();

  // An issue in hand wins over the query's state, so the notice appears only without one. The key
  // remounts the tabs for another issue, which puts the selected tab back to details.
  return (
    <Screen>
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={back} />
        <ScreenHeader.Title>
          {state === 'loading' ? LL.issue.issues.newIssue.loading() : issue?.issueSequenceID}
        </ScreenHeader.Title>
      </ScreenHeader>
      {issue ? (
        <IssueTabs key={issueID} issue={issue} changing={changing} />
      ) : (
        <YStack f={1} jc="center">
          <ListNotice
            state={state === 'offline' ? 'failed' : state}
            error={state === 'offline' ? new Error(LL.errors.offlineMode()) : issueQuery.error}
            onRetry={runWithConnectivityCheck(issueQuery.refetch)}
          />
        </YStack>
      )}
    </Screen>
  );
}

function IssueTabs(editor: IssueEditorProps) {
  const { details, activity } = useI18nContext().LL.issue.issues.issueDetails;
  // Called here and not inside the activity tab, so that switching tabs doesn't unmount the hook.
  const stream = useIssueStream(editor.issue.issueID);
  const [selectedTab, setSelectedTab] = useState<'details' | 'activity'>('details');
  return (
    <>
      <YStack px="$tw4" pb="$tw2">
        <Tabs
          color="primary-invert"
          tabs={[
            { value: 'details', label: details(), onPress: setSelectedTab },
            { value: 'activity', label: activity(), onPress: setSelectedTab },
          ]}
          activeTab={selectedTab}
        />
      </YStack>
      {selectedTab === 'details' ? (
        <IssueDetailTab {...editor} />
      ) : (
        <IssueActivity selectedIssue={editor.issue} stream={stream} />
      )}
    </>
  );
}

/** Once a visit: a server that still says unread would be told again and again. */
function useMarkAsRead(issueID: string, isUnread = false) {
  const { mutate } = useUpdateReadStatusInvisibe();
  const marked = useRef('');
  const markAsRead = useEffectEvent(() => {
    // The ref holds the last ID reported. A refetch that turns the flag back to unread stops here,
    // while another issue passes. It is set before the call, so a failed call isn't repeated for
    // the same ID either.
    if (marked.current === issueID) return;
    marked.current = issueID;
    mutate({ issueIDs: [issueID], hasRead: true });
  });
  useEffect(() => {
    if (isUnread) markAsRead();
  }, [issueID, isUnread]);
}
