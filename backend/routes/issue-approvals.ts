/*
 * Handles the requests for approval of an issue: showing, creating, answering and cancelling them,
 * and changing who is asked. Each route checks its input first, then finds the issue for the
 * signed-in user, and only then calls the function that does the work. The rules of approval lie
 * in those functions; the code here takes the input apart and shapes the reply.
 */
import { z } from 'zod';

import { type Routes } from '#backend';
import { signedIn } from '#identity';
import {
  addReviewers,
  answerRequest,
  answerSchema,
  cancelRequest,
  describeApproval,
  removeReviewers,
  requestApproval,
  requestSchema,
  reviewerList,
} from '#issue-approvals';
import { findIssue } from '#issues';
import { nothing, readJson, readQuery, reply } from '#reply';

const path = '/v1.0/issues/issueApproval';
/**
 * Strict, so another parameter, or another value than "true", doesn't fit.
 */
const detailsQuery = z.strictObject({ overview: z.literal('true').optional() });
const ofIssue = z.object({ issueID: z.string() });
const reviewers = z.strictObject({ userID: reviewerList });

/** Asks people for their approval of an issue. What follows for its status is up to the app. */
export const issueApprovalRoutes: Routes = (app) => {
  app.get(`${path}/v2/:issueID`, signedIn, (c) => {
    const { backend, user } = c.var;
    // Called for its check alone: the result isn't used, and the reply is the same with or without
    // the parameter.
    readQuery(c, detailsQuery);
    const { issueID } = findIssue(backend, user, c.req.param('issueID'));
    return reply(c, describeApproval(backend, user, issueID));
  });

  app.post(`${path}/v2/create-request`, signedIn, async (c) => {
    const { backend, user } = c.var;
    // The issue is named in the body here, so its ID is split off and the rest is passed on as the
    // request itself.
    const { issueID, ...request } = await readJson(c, requestSchema.extend(ofIssue.shape));
    await requestApproval(backend, user, findIssue(backend, user, issueID), request);
    return reply(c, { status: 'in-review' });
  });

  app.patch(`${path}/v2/approve-request/:requestID`, signedIn, async (c) => {
    const { backend, user } = c.var;
    const { issueID, ...answer } = await readJson(c, answerSchema.extend(ofIssue.shape));
    // The issue comes from the body and the request from the path. Both are handed to
    // answerRequest, which returns the status for the reply.
    const issue = findIssue(backend, user, issueID);
    return reply(c, { issueID, status: answerRequest(backend, user, issue, c.req.param('requestID'), answer) });
  });

  app.patch(`${path}/v2/add-approver/:issueID`, signedIn, async (c) => {
    const { backend, user } = c.var;
    const { userID } = await readJson(c, reviewers);
    // findIssue runs first, as an argument, so if it throws, no reviewer is added.
    addReviewers(backend, user, findIssue(backend, user, c.req.param('issueID')), userID);
    return reply(c, {});
  });

  app.patch(`${path}/v2/remove-approver/:issueID`, signedIn, async (c) => {
    const { backend, user } = c.var;
    const { userID } = await readJson(c, reviewers);
    removeReviewers(backend, user, findIssue(backend, user, c.req.param('issueID')), userID);
    return reply(c, {});
  });

  app.patch(`${path}/cancel-request/:issueID`, signedIn, async (c) => {
    const { backend, user } = c.var;
    // Read only to check it against the schema; the issue comes from the path.
    await readJson(c, nothing);
    cancelRequest(backend, user, findIssue(backend, user, c.req.param('issueID')));
    return reply(c, {});
  });
};
