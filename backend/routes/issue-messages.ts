/*
 * Takes in comments on issues and the reactions to them, and answers requests for a translation. A
 * comment passes a check for repeats before its files are stored, the message is written and the
 * members are told, in that order, so a repeat that is recognised causes none of these again. The
 * strict schemas spell out the whole body that the app sends, including fields that aren't used
 * further here.
 */
import { z } from 'zod';

import { type Routes } from '#backend';
import { signedIn } from '#identity';
import { findRepeated, react, writeMessage } from '#issue-messages';
import { findIssue, tellMembers } from '#issues';
import { readJson, reply } from '#reply';
import { storeIssueFiles } from '#stored-files';
import { reactionNames } from '@/domain/message-reactions';

/**
 * Takes 2024-05-01T10:00:00+07:00 as well as a time ending in Z, but not one without a zone.
 */
const time = z.iso.datetime({ offset: true });

const messageSchema = z.strictObject({
  issueId: z.string(),
  message: z.string().trim().min(1),
  messageType: z.literal('comment'),
  createdAt: time,
  /** Reference keys of uploaded files. */
  attachments: z.array(z.string()).max(10),
  parentComment: z.string(),
  parentCommentKey: z.string(),
  parentCommentUserName: z.string(),
  notificationOptions: z.strictObject({
    trigger: z.boolean(),
    receiver: z.null(),
    defaultMessage: z.boolean(),
  }),
  entity: z.strictObject({ actionType: z.literal('default'), payload: z.literal('') }),
  /** What follows is known here, too, and counts as it is here. */
  createdBy: z.string(),
  createdByName: z.string(),
  updatedAt: time,
  severity: z.string(),
  status: z.string(),
});

/**
 * The people behind one reaction. The list may be left out for a reaction that nobody chose.
 */
const reactionList = z.array(z.strictObject({ userID: z.string(), userName: z.string() })).optional();

/**
 * The inner object isn't strict, unlike the outer one: a reaction that reactionNames doesn't list
 * is dropped without an error.
 */
const reactionSchema = z.strictObject({
  issueId: z.string(),
  messageKey: z.string(),
  reactions: z.object(Object.fromEntries(reactionNames.map((name) => [name, reactionList]))),
});

/**
 * The language is two lower-case letters: "id" passes, "en-US" doesn't.
 */
const translationSchema = z.strictObject({
  comment: z.string().min(1),
  issue_message_id: z.string(),
  target_language: z.string().regex(/^[a-z]{2}$/),
});

/** What people say about an issue. They read it in the live database. */
export const issueMessageRoutes: Routes = (app) => {
  app.post('/v1.0/issues/issueMessages/create/v2', signedIn, async (c) => {
    const { backend, user } = c.var;
    const { issueId, attachments, notificationOptions, ...said } = await readJson(c, messageSchema);
    const issue = findIssue(backend, user, issueId);
    // Must come before storeIssueFiles. The attachments aren't part of what is compared, since
    // they are split off from the rest above.
    const repeated = findRepeated(backend, user, issueId, said);
    if (repeated) return reply(c, repeated);
    // The files are stored before writeMessage is called, so if storing them fails, no message is
    // left pointing to them.
    const message = writeMessage(backend, user, issue, {
      ...said,
      attachments: await storeIssueFiles(backend, user, issueId, attachments),
    });
    // The client decides whether members are told, and it happens only once the message is
    // written.
    if (notificationOptions.trigger) tellMembers(backend, user, issue, 'was commented on');
    return reply(c, message);
  });

  app.put('/v1.0/issues/issueMessages/update', signedIn, async (c) => {
    const { backend, user } = c.var;
    const { issueId, messageKey, reactions } = await readJson(c, reactionSchema);
    react(backend, user, findIssue(backend, user, issueId), messageKey, reactions);
    return reply(c, {});
  });

  /** Puts the language in front, since there is nobody here who could translate. */
  app.post('/v1.0/vertex-ai/translation/v1', signedIn, async (c) => {
    const { comment, target_language } = await readJson(c, translationSchema);
    return reply(c, { translated_text: `[${target_language}] ${comment}` });
  });
};
