/*
 * Lets a person put together an approval request or change its reviewers, with `type` in the route
 * choosing among three forms. Both request forms share their fields, which write each change
 * straight into a draft; uploads are kept under the same draft key, and toRequest turns the draft
 * into something that can be sent. For an existing issue the request is sent from here and success
 * leads back to the issue. For an issue still being reported nothing is sent: submitting marks the
 * draft as confirmed and goes back. Changing reviewers uses no draft and holds the new list in
 * component state until it is sent.
 */
import { useIsMutating } from '@tanstack/react-query';
import { type PropsWithChildren, useCallback, useEffect, useRef, useState } from 'react';
import { KeyboardAvoidingView, Platform } from 'react-native';

import { type Issue } from '@/domain/issue';
import { UploadSection } from '@/features/camera/upload-section';
import { ListNotice } from '@/features/filtering/list-notice';
import { useChangeReviewers, useRequestApprovalIssue } from '@/features/issues/data/approval-mutations';
import { openSteps } from '@/features/issues/data/approval-steps';
import {
  type IssueApprovalDetails,
  IssueApprovalType,
  type IssueReviewerEntry,
  isOwnRequest,
  reviewersOf,
} from '@/features/issues/data/issue-approval';
import { useGetIssueApprovalDetails, useIssueQuery } from '@/features/issues/data/issue-queries';
import { ChoiceField } from '@/features/issues/fields/choice-field';
import { Field, TextField } from '@/features/issues/fields/field';
import { textForCode } from '@/i18n/accessor';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { getUploadList } from '@/services/files/upload-list';
import { useUploadFileAttachment } from '@/services/files/use-upload-file-attachment';
import { returnTo } from '@/services/navigation/open-screen';
import { ROUTE, ROUTE_NAME } from '@/services/navigation/routes';
import { useLeaveInFront, useRouter } from '@/services/navigation/use-router';
import { useListState } from '@/services/query/list-state';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { Button, Screen, ScreenHeader, ScrollView, Spinner, TextArea, XStack, YStack } from '@/ui';

import { approvalDrafts, clearRequestDraft, clearSentRequest, requestDraftOf, toRequest } from './approval-draft';
import { IssueReviewerSelector } from './reviewer-field';
import { useApprovalLocks } from './use-approval-locks';

/**
 * A route parameter may be missing or repeated. ['a', 'b'] gives 'a', while undefined and an empty
 * list both give ''.
 */
const parameter = (value: string | string[] | undefined) => [value ?? ''].flat()[0] ?? '';

/**
 * Asks for the approval of an issue. `issueID` names it; with `type` "edit" the reviewers of its request are changed. With
 * "new" the issue is still being reported, under `draft`.
 */
export function IssueReviewRequestScreen() {
  const { query } = useRouter();
  const issueID = parameter(query.issueID);
  // A missing or unknown type falls through to the form for an existing issue, which is what the
  // request button counts on, as it passes no type.
  switch (parameter(query.type)) {
    case 'new':
      return <NewIssueRequest draft={parameter(query.draft)} />;
    case 'edit':
      return <ReviewersOfIssue issueID={issueID} />;
    default:
      return <RequestForIssue issueID={issueID} />;
  }
}

interface FrameProps {
  onCancel: () => void;
  onSubmit: () => void;
  /**
   * Disables both buttons, whereas canSubmit holds back just the submit button. Cancelling is
   * therefore impossible while a request is being sent.
   */
  isBusy?: boolean;
  canSubmit: boolean;
}

/**
 * The buttons sit outside the scroll view, so they stay in reach however long the form is. Android
 * makes room for the keyboard by shrinking the view; iOS does it through the scroll view's insets,
 * so enabling both there would make room twice. Persisting taps lets a press on a control count
 * while the keyboard is open, instead of just closing it.
 */
function Frame({ onCancel, onSubmit, isBusy = false, canSubmit, children }: PropsWithChildren<FrameProps>) {
  const { LL } = useI18nContext();
  return (
    <KeyboardAvoidingView enabled={Platform.OS === 'android'} behavior="height" style={{ flex: 1 }}>
      <ScrollView f={1} automaticallyAdjustKeyboardInsets keyboardShouldPersistTaps="handled">
        <YStack w="100%" maw={640} als="center" gap="$tw4" p="$tw4">
          {children}
        </YStack>
      </ScrollView>
      <XStack w="100%" maw={640} als="center" gap="$tw3" px="$tw4" pt="$tw2" pb="$tw4">
        <Button f={1} variant="outlined" disabled={isBusy} onPress={onCancel}>
          {LL.common.cancel()}
        </Button>
        <Button f={1} disabled={isBusy || !canSubmit} icon={isBusy && <Spinner color="$shade0" />} onPress={onSubmit}>
          {LL.common.submit()}
        </Button>
      </XStack>
    </KeyboardAvoidingView>
  );
}

function RequestPage({ children }: PropsWithChildren) {
  const { LL } = useI18nContext();
  // The header's back button bypasses the form's onCancel. On an existing issue the draft thus
  // survives going back, and NewIssueRequest needs its unmount effect to notice this way out.
  const { back } = useRouter();
  return (
    <Screen>
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={back} />
        <ScreenHeader.Title>{LL.issue.issues.issueReview.requestForApproval()}</ScreenHeader.Title>
      </ScreenHeader>
      {children}
    </Screen>
  );
}

/** What a request consists of. It stays in its draft until it is sent. */
function RequestFields({ draft, isBusy }: { draft: string; isBusy: boolean }) {
  const texts = useI18nContext().LL.issue.issues.issueReview;
  // Subscribed to the draft, so the fields show what an earlier visit left. Each handler passes
  // just the field it changes. Approval types serve as option ids and as text keys, with a second
  // key ending in Description, so a new type needs both texts.
  const { approvalType, approvers, comments } = approvalDrafts.useDraft(draft);
  return (
    <>
      <ChoiceField
        isRequired
        label={texts.approvalType()}
        placeholder={texts.approvalTypePlaceholder()}
        options={Object.values(IssueApprovalType).map((id) => ({
          id,
          title: texts[id](),
          description: texts[`${id}Description`](),
        }))}
        value={approvalType}
        isDisabled={isBusy}
        onChange={({ id }) => approvalDrafts.change(draft, { approvalType: id as IssueApprovalType })}
      />
      <IssueReviewerSelector
        approvalType={approvalType}
        approvers={approvers}
        isDisabled={isBusy}
        onChange={(chosen) => approvalDrafts.change(draft, { approvers: chosen })}
      />
      <Field label={texts.addANote()}>
        <TextArea
          aria-label={texts.addANote()}
          placeholder={texts.approvalRequestMessage()}
          mih={120}
          disabled={isBusy}
          value={comments}
          onChangeText={(text) => approvalDrafts.change(draft, { comments: text })}
        />
      </Field>
      {/* What is added while the request is on its way would go with the draft, unsent. */}
      <YStack pointerEvents={isBusy ? 'none' : 'auto'} opacity={isBusy ? 0.5 : 1}>
        <UploadSection draft={draft} />
      </YStack>
    </>
  );
}

/** Leads to the issue, also when the page was loaded again and has nothing beneath it. */
const returnToIssue = (issueID: string) => returnTo({ pathname: ROUTE[ROUTE_NAME.ISSUE_DETAILS], query: { issueID } });

function RequestForIssue({ issueID }: { issueID: string }) {
  const { issue, query: issueQuery } = useIssueQuery(issueID);
  const { approval, isUnreadable, query: approvalQuery } = useApprovalLocks(issueID);
  // Set while a request for this issue is recorded as sent but not yet finished.
  const { request: sent } = openSteps.useDraft(issueID);
  const { data: user } = useAuthedUser();
  // Both signs are needed. The person's own request alone may be an old one, and a recorded step
  // alone doesn't show that the server has it.
  const hasArrived = sent && approval && isOwnRequest(approval, user?.userID);
  const leaveInFront = useLeaveInFront();
  useEffect(() => {
    // Its reply got lost. The issue's page says so, and does what is still to follow.
    if (hasArrived) leaveInFront(() => returnToIssue(issueID));
  }, [hasArrived, issueID, leaveInFront]);
  // The state, the error and the retry all follow one query: the issue's until the issue is there,
  // the approval's from then on. A retry thus refetches the one being waited for.
  const query = issue ? approvalQuery : issueQuery;
  const state = useListState(query);
  // An unreadable approval still lets the form appear, since a request can be written without it.
  // Once the request has arrived the form gives way to the notice until the page is left, so it
  // can't be sent a second time.
  return (
    <RequestPage>
      {issue && (approval || isUnreadable) && !hasArrived ? (
        <OpenRequest issue={issue} />
      ) : (
        <ListNotice state={state} error={query.error} onRetry={() => void query.refetch()} />
      )}
    </RequestPage>
  );
}

function OpenRequest({ issue }: { issue: Issue }) {
  const leave = () => returnToIssue(issue.issueID);
  const leaveInFront = useLeaveInFront();
  const { runWithConnectivityCheck } = useConnectivity();
  // One draft per issue: the fields, the uploads and the request below have to use this same key.
  const draft = requestDraftOf(issue.issueID);
  const [{ referenceKeys, isUnfinished }] = useUploadFileAttachment(draft);
  // Undefined as long as the draft doesn't make a complete request, which keeps submit disabled.
  // The reference keys of the uploaded files go along with it, so submitting also waits until no
  // upload is unfinished.
  const request = toRequest(approvalDrafts.useDraft(draft), Object.values(referenceKeys));
  // Clearing the sent request is given to the hook, while leaving is given to the single mutate
  // call, whose callbacks TanStack Query skips once the component is unmounted. A person who has
  // already gone elsewhere is not navigated again.
  const { mutate } = useRequestApprovalIssue(issue, (sent) => clearSentRequest(issue.issueID, sent));
  // The request of an earlier visit may still be on its way.
  const isBusy = useIsMutating({ mutationKey: ['request-approval', issue.issueID] }) > 0;
  return (
    <Frame
      isBusy={isBusy}
      canSubmit={request !== undefined && !isUnfinished}
      onSubmit={runWithConnectivityCheck(() => request && mutate(request, { onSuccess: () => leaveInFront(leave) }))}
      onCancel={() => {
        clearRequestDraft(draft);
        leave();
      }}
    >
      <RequestFields draft={draft} isBusy={isBusy} />
    </Frame>
  );
}

function NewIssueRequest({ draft }: { draft: string }) {
  const { back } = useRouter();
  const [{ attachments, isUnfinished }] = useUploadFileAttachment(draft);
  const entered = approvalDrafts.useDraft(draft);
  // A snapshot from the first render, kept as state without a setter so that later edits don't
  // touch it. It holds the entered fields and the ids of the files present at that time.
  const [before] = useState({ entered, files: Object.keys(attachments) });
  // A ref, because the unmount cleanup has to read the value as it is then, not the one from the
  // render that created it.
  const isSubmitted = useRef(false);
  // Puts the fields back and deletes files added since the snapshot. With a and b there at first
  // and c added later, c is deleted. The list is fetched at the time of the call, as the
  // attachments of an earlier render could lack the newest file. Running it twice does no harm,
  // which happens when a confirmed request is cancelled: once from the button, once on unmount.
  const restore = useCallback(() => {
    approvalDrafts.change(draft, before.entered);
    const files = getUploadList(draft);
    for (const id of Object.keys(files.get())) if (!before.files.includes(id)) files.delete(id);
  }, [draft, before]);
  // Whoever goes back doesn't change a request that is confirmed already. What is new stays for the next visit.
  useEffect(
    () => () => {
      // Nothing runs on mount; the inner function runs when the screen goes. A draft that wasn't
      // confirmed at the start is left as typed, and a submitted one keeps its changes.
      if (before.entered.isConfirmed && !isSubmitted.current) restore();
    },
    [before, restore],
  );
  // toRequest serves here just to tell whether the draft is complete, so an empty file list will
  // do. In onSubmit the ref has to be set before back(), or the cleanup could take the visit for
  // an abandoned one and restore the old request.
  return (
    <RequestPage>
      <Frame
        canSubmit={toRequest(entered, []) !== undefined && !isUnfinished}
        onSubmit={() => {
          isSubmitted.current = true;
          approvalDrafts.change(draft, { isConfirmed: true });
          back();
        }}
        onCancel={() => {
          restore();
          back();
        }}
      >
        <RequestFields draft={draft} isBusy={false} />
      </Frame>
    </RequestPage>
  );
}

function ReviewersOfIssue({ issueID }: { issueID: string }) {
  const query = useGetIssueApprovalDetails(issueID);
  const state = useListState(query);
  // Data is checked first, so a refetch that fails later doesn't replace the form and lose the
  // reviewers chosen in it.
  return (
    <RequestPage>
      {query.data ? (
        <ReviewerChange issueID={issueID} approval={query.data} />
      ) : (
        <ListNotice state={state} error={query.error} onRetry={() => void query.refetch()} />
      )}
    </RequestPage>
  );
}

function ReviewerChange({ issueID, approval }: { issueID: string; approval: IssueApprovalDetails }) {
  const { issueReview: texts, issueActivity } = useI18nContext().LL.issue.issues;
  const leave = () => returnToIssue(issueID);
  const leaveInFront = useLeaveInFront();
  const { runWithConnectivityCheck } = useConnectivity();
  const [changed, setChanged] = useState<IssueReviewerEntry[]>();
  // Until the first change the list follows the approval, including a refetched one; after that
  // the person's choice wins. Removing everybody gives [], which ?? doesn't replace, so the list
  // stays empty and submit is disabled rather than the old reviewers coming back.
  const approvers = changed ?? reviewersOf(approval);
  const { mutate, isPending } = useChangeReviewers(issueID);
  // Shown as plain text, with a dash when empty: a change sends the reviewers alone, so type and
  // note stay as requested.
  const { approvalType, comments } = approval;
  return (
    <Frame
      isBusy={isPending}
      canSubmit={approvers.length > 0}
      onSubmit={runWithConnectivityCheck(() => mutate(approvers, { onSuccess: () => leaveInFront(leave) }))}
      onCancel={leave}
    >
      <TextField label={texts.approvalType()}>{textForCode(texts, approvalType) || '-'}</TextField>
      <IssueReviewerSelector
        approvalType={approvalType}
        approvers={approvers}
        isDisabled={isPending}
        onChange={setChanged}
      />
      <TextField label={issueActivity.comments()}>{comments || '-'}</TextField>
    </Frame>
  );
}
