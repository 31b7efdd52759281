/*
 * Shows an issue's approval as a header with a reviewer count, a line with type and status, and
 * one chip per reviewer coloured by that reviewer's status. The list comes from the approval
 * passed in, less the reviewers whose removal is still pending in the mutation cache, so a chip
 * disappears on the tap and returns if the removal fails while the approval still lists its
 * reviewer. The edit button and the clear icons depend on one check, that the signed-in person
 * made the request and it is still pending. The legend beside the count keeps its own state and
 * shares just the colour table.
 */
import { useMutationState } from '@tanstack/react-query';
import Circle from 'lucide-react-native/icons/circle';
import Info from 'lucide-react-native/icons/info';
import Pencil from 'lucide-react-native/icons/pencil';
import { useEffect, useState } from 'react';

import { removalKey, useRemoveIssueReviewer } from '@/features/issues/data/approval-mutations';
import {
  type IssueApprovalDetails,
  IssueApprovalStatus,
  IssueApprovalType,
  type IssueReviewerEntry,
  toReviewerEntry,
  withoutReviewers,
} from '@/features/issues/data/issue-approval';
import { textForCode } from '@/i18n/accessor';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { ROUTE, ROUTE_NAME } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { Button, color, MultiChipField, Popover, Text, XStack, YStack } from '@/ui';
import { ChipColor } from '@/ui/chip';

const { APPROVED, PENDING, REJECTED } = IssueApprovalStatus;

/**
 * Legend indexes this table directly with each value of IssueApprovalStatus, so a status added
 * there needs an entry here. The title line and the chips go through lookOf instead and do without
 * a colour when there is no match.
 */
const looks = {
  [APPROVED]: { chip: ChipColor.GREEN, tone: 'indicatorgreen' },
  [PENDING]: { chip: ChipColor.YELLOW, tone: 'indicatoryellow' },
  [REJECTED]: { chip: ChipColor.RED, tone: 'indicatorred' },
} as const;

/** None for a status that is missing or new. */
const lookOf = (status: IssueApprovalStatus | undefined) => status && (looks as Partial<typeof looks>)[status];

/** Milliseconds for which the legend stays. */
const LEGEND = 2_000;

interface Props {
  issueID: string;
  approval: IssueApprovalDetails;
}

/** Who has been asked to approve the issue, and what they said. */
export function IssueReviewer({ issueID, approval }: Props) {
  const { LL } = useI18nContext();
  const { issueDetails, issueReview } = LL.issue.issues;
  const { push } = useRouter();
  const { runWithConnectivityCheck } = useConnectivity();
  const { data: user } = useAuthedUser();
  const { mutate } = useRemoveIssueReviewer(issueID);
  // Read from the mutation cache rather than from the hook above, which tracks just its latest
  // call; several removals can be under way at once.
  const leaving = useMutationState({
    filters: { mutationKey: removalKey(issueID), status: 'pending' },
    // The cache doesn't know the type of the variables. The cast holds as long as mutations under
    // this key are started with a reviewer entry, as onClear does below.
    select: ({ state }) => state.variables as IssueReviewerEntry,
  });
  const { status, approvalType, requesterID, groupedApprovers = [] } = approval;
  // Has to stay below the hooks: React needs the same hooks in the same order on each render, and
  // a later approval may bring a status or an id.
  if (!status && !approval._id) return null;

  // Each reviewer is tested as a list of one, which comes back empty when a pending removal
  // matches. With three reviewers and one removal pending, two remain: the title shows (2) and the
  // clear icons stay. A second removal leaves one, and the icons go, so the last reviewer can't be
  // cleared here. Chip ids and onClear use positions in this filtered list, not in
  // groupedApprovers.
  const reviewers = groupedApprovers.filter((one) => withoutReviewers([toReviewerEntry(one)], leaving).length > 0);
  // What a settled request says stays as it was.
  const isOwn = status === PENDING && requesterID !== undefined && requesterID === user?.userID;
  return (
    <YStack gap="$tw1">
      <XStack ai="center">
        <Text bold>
          {issueDetails.reviewers()} {reviewers.length > 0 && `(${reviewers.length})`}
        </Text>
        <Legend />
        <XStack f={1} />
        {isOwn && (
          <Button
            variant="link"
            px={0}
            onPress={runWithConnectivityCheck(() =>
              push({ pathname: ROUTE[ROUTE_NAME.ISSUE_REVIEW_REQUEST], query: { issueID, type: 'edit' } }),
            )}
          >
            <Button.Icon>
              <Pencil size={16} />
            </Button.Icon>
            {issueDetails.modify()}
          </Button>
        )}
      </XStack>
      <Text caption>
        {textForCode(issueReview, approvalType)} •{' '}
        <Text caption bold color={`$${lookOf(status)?.tone ?? 'neutralGray600'}`}>
          {textForCode(issueReview, status)}
        </Text>
      </Text>
      <MultiChipField
        list={reviewers.map((one, position) => ({
          id: String(position),
          title: one.approverName ?? one.departmentName ?? '',
          color: lookOf(one.status)?.chip,
        }))}
        showNumber={approvalType === IssueApprovalType.SEQUENTIAL}
        showClearIcon={isOwn && reviewers.length > 1}
        onClear={(_, position) =>
          runWithConnectivityCheck(() => reviewers[position] && mutate(toReviewerEntry(reviewers[position])))()
        }
      />
    </YStack>
  );
}

/** What the colours mean. It goes by itself. */
function Legend() {
  const { issueDetails, issueReview: texts } = useI18nContext().LL.issue.issues;
  const [isOpen, setIsOpen] = useState(false);
  // Each opening starts a fresh timer. Closing by hand or unmounting clears it, so a legend that
  // is closed and opened again gets its full two seconds.
  useEffect(() => {
    if (!isOpen) return;
    const timer = setTimeout(() => setIsOpen(false), LEGEND);
    return () => clearTimeout(timer);
  }, [isOpen]);
  return (
    <Popover
      open={isOpen}
      onOpenChange={setIsOpen}
      trigger={
        <Button variant="link" p="$tw2" aria-label={issueDetails.reviewers()}>
          <Info size={16} color={color.neutralGray600} />
        </Button>
      }
      content={
        <YStack gap="$tw2">
          {Object.values(IssueApprovalStatus).map((status) => (
            <XStack key={status} ai="center" gap="$tw2">
              <Circle size={14} color={color[looks[status].tone]} fill={color[looks[status].tone]} />
              <Text caption>{texts[status]()}</Text>
            </XStack>
          ))}
        </YStack>
      }
    />
  );
}
