/*
 * Keeps at most one request for approval per issue, looked up by the issue's id, and decides who
 * may answer it and when it is settled. A reviewer is a person or a department; `peopleOf` turns
 * either into the people who may answer at that moment. Asking, answering, changing the reviewers
 * and calling off all build a changed copy and hand it to `keep`, which stores it and tells those
 * whose turn has newly come. `following` records which changes of status the last step entitles a
 * person to, and `takeFollowingStatus` uses them up.
 */
import { randomUUID } from 'node:crypto';

import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { RoleResources } from '@/domain/resources';

import { type Backend } from './backend';
import { type ApprovalAnswer, type IssueApproval, type Reviewer } from './data/issue-approvals';
import { type StoredIssue } from './data/issues';
import { type User } from './data/users';
import { writeMessage } from './issue-messages';
import { may } from './people';
import { storeIssueFiles } from './stored-files';
import { tellPerson } from './tell-person';

/**
 * A person as a bare user id, or a department as an object without any further field.
 */
const entry = z.union([z.string().min(1), z.strictObject({ type: z.literal('dept'), departmentID: z.string() })]);
type Entry = z.output<typeof entry>;
export const reviewerList = z.array(entry).min(1, 'Choose a reviewer');

export const requestSchema = z.strictObject({
  approvalType: z.enum(['sequential', 'all', 'any']),
  approvers: reviewerList,
  comments: z.string(),
  /** Reference keys of uploaded files. */
  attachments: z.array(z.string()).max(10),
});

/**
 * With a department the answer is given on its behalf, otherwise in person.
 */
export const answerSchema = z.strictObject({
  comments: z.string(),
  status: z.enum(['approved', 'rejected']),
  departmentID: z.string().optional(),
});

/**
 * A person never equals a department that he is in: each entry is compared by its own kind of id.
 */
const isSame = (reviewer: Reviewer, wanted: Entry) =>
  typeof wanted === 'string' ? reviewer.userID === wanted : reviewer.departmentID === wanted.departmentID;

/**
 * Only makes the error; the caller has to throw it.
 */
const refuse = (status: 400 | 403 | 404 | 409, message: string) => new HTTPException(status, { message });

/** The last request for this issue, answered or not. One that was called off is none. */
export function findApproval({ data }: Backend, issueID: string): IssueApproval | undefined {
  // The record of a request that was called off stays stored, since `takeFollowingStatus` still
  // reads it.
  const approval = data.issueApprovals.get(issueID);
  return approval?.status === 'cancelled' ? undefined : approval;
}

export const isUnderApproval = (backend: Backend, issueID: string) =>
  findApproval(backend, issueID)?.status === 'pending';

/** Who may answer for the reviewer. */
function peopleOf(backend: Backend, { requesterID }: Pick<IssueApproval, 'requesterID'>, reviewer: Reviewer): string[] {
  const { data } = backend;
  const requester = data.users.get(requesterID);
  // For a department, all its people but the one who asks, who can't approve an own request that
  // way.
  const asked = reviewer.userID
    ? [reviewer.userID]
    : (data.departments.get(reviewer.departmentID ?? '')?.users ?? []).filter((userID) => userID !== requesterID);
  // Worked out anew at each call, so somebody who is deactivated or loses the permission drops out
  // of a request that already waits.
  return asked.filter((userID) => {
    const person = data.users.get(userID);
    return (
      person?.status === 'active' &&
      person.organizationID === requester?.organizationID &&
      may(backend, person, RoleResources.ISSUETRACKER_ISSUES_APPROVE)
    );
  });
}

/** Whose turn it is. */
function currentReviewers({ approvalType, status, reviewers }: IssueApproval): Reviewer[] {
  // Once a request is settled or called off it is nobody's turn, so nobody is told and no answer
  // is accepted.
  if (status !== 'pending') return [];
  const waiting = reviewers.filter((reviewer) => reviewer.status === 'pending');
  // In a sequence of approved, pending, pending this is the second reviewer alone. The objects are
  // those of the request and not copies; callers find them again by identity.
  return approvalType === 'sequential' ? waiting.slice(0, 1) : waiting;
}

/**
 * Somebody who is asked in person and through a department is in here twice.
 */
const currentPeople = (backend: Backend, approval: IssueApproval) =>
  currentReviewers(approval).flatMap((reviewer) => peopleOf(backend, approval, reviewer));

/** The people for whose answer the issue waits. */
export function peopleInTurn(backend: Backend, issueID: string): string[] {
  const approval = findApproval(backend, issueID);
  return approval ? currentPeople(backend, approval) : [];
}

/** As the app has it: each person who may answer, and the reviewers as they were chosen. */
export function describeApproval(backend: Backend, { userID }: User, issueID: string): object {
  const approval = findApproval(backend, issueID);
  if (!approval) return {};
  const { _id, requesterID, approvalType, status, comments, reviewers } = approval;
  const { data } = backend;
  const current = currentReviewers(approval);
  // `approvers` has an entry for each person and `groupedApprovers` one for each reviewer. A
  // department with three people who may approve gives three of the first, all with the
  // department's status, and one of the second.
  return {
    _id,
    requesterID,
    approvalType,
    status,
    comments,
    approvalRequest: { _id, approvalType, status },
    cancelRequestVisible: status === 'pending' && requesterID === userID,
    approvers: reviewers.flatMap((reviewer) =>
      peopleOf(backend, approval, reviewer).map((person) => ({
        userID: person,
        departmentID: reviewer.departmentID,
        status: reviewer.status,
        isCurrentApprover: current.includes(reviewer),
      })),
    ),
    groupedApprovers: reviewers.map((reviewer) =>
      reviewer.departmentID
        ? {
            departmentID: reviewer.departmentID,
            departmentName: data.departments.get(reviewer.departmentID)?.name ?? '',
            status: reviewer.status,
          }
        : {
            userID: reviewer.userID,
            approverName: data.users.get(reviewer.userID ?? '')?.displayName ?? '',
            status: reviewer.status,
          },
    ),
  };
}

/**
 * A new reviewer starts as pending, whatever others have answered so far.
 */
function toReviewer(backend: Backend, requesterID: string, wanted: Entry): Reviewer {
  const reviewer: Reviewer =
    typeof wanted === 'string'
      ? { userID: wanted, status: 'pending' }
      : { departmentID: wanted.departmentID, status: 'pending' };
  // Refuses the person who asks, and a department in which nobody else may approve; such an entry
  // could never be answered.
  if (reviewer.userID === requesterID || peopleOf(backend, { requesterID }, reviewer).length === 0) {
    throw refuse(400, 'Nobody there may approve this');
  }
  return reviewer;
}

/** Keeps the request, and tells those whose turn it has become. */
function keep(backend: Backend, issue: StoredIssue, approval: IssueApproval, before?: IssueApproval): void {
  // Whoever was in turn before has been told already. In a sequence of "bram" and "dewi", the
  // approval by "bram" leaves him in this set and "dewi" as the one to tell.
  const told = new Set(before ? currentPeople(backend, before) : []);
  backend.data.issueApprovals.put(approval);
  const requester = backend.data.users.get(approval.requesterID)?.displayName ?? '';
  // The set gives one message to a person who is in turn twice. For a settled or cancelled request
  // it is empty.
  for (const userID of new Set(currentPeople(backend, approval))) {
    if (!told.has(userID)) tellPerson(backend, userID, issue, `${requester} asks you to approve this issue.`);
  }
}

type Request = z.output<typeof requestSchema>;

/** Gives them as they are kept. Fails when one of them can't answer. */
export const checkReviewers = (backend: Backend, { userID }: User, approvers: Entry[]): Reviewer[] =>
  approvers.map((wanted) => toReviewer(backend, userID, wanted));

/**
 * Takes an issue that is open or in progress and has no waiting request. An earlier request that
 * was settled or called off is replaced.
 */
export async function requestApproval(backend: Backend, user: User, issue: StoredIssue, request: Request) {
  if (isUnderApproval(backend, issue.issueID)) throw refuse(409, 'This issue waits for an approval already');
  if (!['open', 'in-progress'].includes(issue.status)) {
    throw refuse(409, `An issue that is ${issue.status} can't be sent for approval`);
  }
  // Comes before the files are stored, so that a request with an unfit reviewer is refused without
  // leaving files behind.
  const reviewers = checkReviewers(backend, user, request.approvers);
  const attachments = await storeIssueFiles(backend, user, issue.issueID, request.attachments);
  const { approvalType, comments } = request;
  // From here the status is locked for others, but `following` lets the person who asked move the
  // issue to "in-review".
  keep(backend, issue, {
    _id: randomUUID(),
    issueID: issue.issueID,
    requesterID: user.userID,
    approvalType,
    comments,
    reviewers,
    status: 'pending',
    following: { userID: user.userID, statuses: ['in-review'] },
  });
  // Without comments the message is the empty text.
  writeMessage(backend, user, issue, {
    messageType: 'approval-user',
    message: comments && `Notes: ${comments}`,
    attachments,
    entity: { actionType: 'create', payload: '' },
  });
}

/** One rejection is enough, unless any one approval is. */
function settle({ approvalType, reviewers }: IssueApproval): ApprovalAnswer {
  // For an empty list this would hold at once and settle the request. The schema asks for at least
  // one reviewer, and `removeReviewers` leaves one who hasn't answered.
  const all = (answer: ApprovalAnswer) => reviewers.every(({ status }) => status === answer);
  const some = (answer: ApprovalAnswer) => reviewers.some(({ status }) => status === answer);
  const [first, last] =
    approvalType === 'any' ? (['approved', 'rejected'] as const) : (['rejected', 'approved'] as const);
  // `first` is the answer that one reviewer can settle alone, `last` the one that needs them all.
  // With "all", approved and pending is still pending; approved and rejected is rejected.
  return some(first) ? first : all(last) ? last : 'pending';
}

/**
 * Finds the reviewer that the person may answer for now, works out what the answer makes of the
 * request, stores that and writes it into the issue's messages. Gives the state of the request,
 * which is "pending" while others have to answer.
 */
export function answerRequest(
  backend: Backend,
  user: User,
  issue: StoredIssue,
  requestID: string,
  { status, comments, departmentID }: z.output<typeof answerSchema>,
): ApprovalAnswer {
  const approval = findApproval(backend, issue.issueID);
  // An answer to a request that has since been replaced by a new one ends here too, as the ids
  // differ.
  if (approval?._id !== requestID) throw refuse(404, 'This request was called off');
  // Somebody who is asked in both ways has to name the department to answer for it; without that,
  // only the personal entry fits. Naming it isn't enough: the person has to be among those who may
  // answer.
  const mine = (reviewer: Reviewer) =>
    (departmentID ? reviewer.departmentID === departmentID : reviewer.userID === user.userID) &&
    peopleOf(backend, approval, reviewer).includes(user.userID);
  const answered = currentReviewers(approval).find(mine);
  if (!answered) {
    // Tells apart an entry that has its answer from one whose turn hasn't come. For a department,
    // the answer of a colleague counts as given.
    throw approval.reviewers.some((reviewer) => mine(reviewer) && reviewer.status !== 'pending')
      ? refuse(409, 'This request has your answer already')
      : refuse(403, "It isn't your turn to answer");
  }

  // Makes a new list and leaves `approval` as it was, because `keep` compares the two to see whose
  // turn is new.
  const reviewers = approval.reviewers.map((reviewer) => (reviewer === answered ? { ...reviewer, status } : reviewer));
  const settled = settle({ ...approval, reviewers });
  const isSettled = settled !== 'pending';
  // The answer that settles the request hands the next steps to who gave it, in place of those of
  // the person who asked. Any other answer leaves these alone.
  const following = isSettled ? { userID: user.userID, statuses: ['in-review', 'in-progress'] } : approval.following;
  keep(backend, issue, { ...approval, reviewers, status: settled, following }, approval);

  // Reads "approved Comments: Looks good", or just "approved" without comments.
  writeMessage(backend, user, issue, {
    messageType: 'approval-user',
    message: `${status}${comments && ` Comments: ${comments}`}`,
    entity: { actionType: 'review', payload: '' },
  });
  // The result follows as a second message after the answer that led to it, and the person who
  // asked is told.
  if (isSettled) {
    writeMessage(backend, user, issue, {
      messageType: 'approval-system',
      message: settled,
      entity: { actionType: 'settled', payload: '' },
    });
    tellPerson(backend, approval.requesterID, issue, `Your request for approval was ${settled}.`);
  }
  return settled;
}

/** The person's own request, as long as it can be changed. */
function findOwnRequest(backend: Backend, { userID }: User, issueID: string): IssueApproval {
  const approval = findApproval(backend, issueID);
  // Checked first, so that a settled request gives 409 to everybody, whoever asked for it.
  if (approval?.status !== 'pending') throw refuse(409, 'This issue waits for no approval');
  if (approval.requesterID !== userID) throw refuse(403, 'Only who asked for the approval can change that');
  return approval;
}

/** Those who are asked already stay where they are. */
export function addReviewers(backend: Backend, user: User, issue: StoredIssue, added: Entry[]): void {
  const approval = findOwnRequest(backend, user, issue.issueID);
  const isNew = (wanted: Entry) => !approval.reviewers.some((reviewer) => isSame(reviewer, wanted));
  // Only the new ones are checked, and they go to the end, so a sequence keeps its turn.
  const reviewers = checkReviewers(backend, user, added.filter(isNew));
  keep(backend, issue, { ...approval, reviewers: [...approval.reviewers, ...reviewers] }, approval);
}

/** Somebody has to be left who can settle it. */
export function removeReviewers(backend: Backend, user: User, issue: StoredIssue, removed: Entry[]): void {
  const approval = findOwnRequest(backend, user, issue.issueID);
  // When the one in turn is removed from a sequence, the next moves up, and `keep` tells that
  // person.
  const reviewers = approval.reviewers.filter((reviewer) => !removed.some((wanted) => isSame(reviewer, wanted)));
  if (!reviewers.some(({ status }) => status === 'pending')) {
    throw refuse(409, 'Nobody would be left to answer. Cancel the request instead.');
  }
  keep(backend, issue, { ...approval, reviewers }, approval);
}

export function cancelRequest(backend: Backend, user: User, issue: StoredIssue): void {
  const approval = findOwnRequest(backend, user, issue.issueID);
  const following = { userID: user.userID, statuses: ['in-progress'] };
  // Stored as cancelled and not deleted, because the record carries the step back to "in-progress"
  // for the person who called it off.
  keep(backend, issue, { ...approval, status: 'cancelled', following }, approval);
  writeMessage(backend, user, issue, {
    messageType: 'approval-user',
    entity: { actionType: 'cancel', payload: '' },
  });
}

/** Whether the status is what comes after a step of the person's own. It counts once. */
export function takeFollowingStatus({ data }: Backend, { userID }: User, issueID: string, status: string): boolean {
  // Read directly and not through `findApproval`, which would hide a cancelled request and with it
  // the step that cancelling allows.
  const approval = data.issueApprovals.get(issueID);
  const place = approval?.following.userID === userID ? approval.following.statuses.indexOf(status) : -1;
  if (!approval || place < 0) return false;
  // Drops the status taken and those before it. From "in-review", "in-progress", taking the first
  // leaves the second; taking "in-progress" at once leaves nothing.
  data.issueApprovals.put({
    ...approval,
    following: { userID, statuses: approval.following.statuses.slice(place + 1) },
  });
  return true;
}

/** Whatever its status: what a reviewer has seen stays as it was. */
export const hasAnswers = (backend: Backend, issueID: string) =>
  findApproval(backend, issueID)?.reviewers.some(({ status }) => status !== 'pending') === true;
