import { type IssueMessage, type MessageReaction, type ReactionName } from './issue-message';

/** In the order in which they are offered and shown. */
export const reactionEmojis: Record<ReactionName, string> = {
  like: '👍',
  fire: '🔥',
  clap: '👏',
  astonished: '😲',
  thinking: '🤔',
  unlike: '👎',
};
export const reactionNames = Object.keys(reactionEmojis) as ReactionName[];

export type Reactions = NonNullable<IssueMessage['reactions']>;

interface Person {
  userID: string;
  displayName: string;
  /** The id of the device that the person is signed in on. */
  uuid?: string;
}

/** Older entries hold the device in the place of the person. Others may have used it, so the name has to be right, too. */
export const isReactionOf = ({ userID, displayName, uuid }: Person, reaction: MessageReaction): boolean =>
  reaction.userID === userID || (!!uuid && reaction.userID === uuid && reaction.userName === displayName);

/** The record with the person's reaction of that kind, or without it if it was there. */
export function toggleReaction(reactions: Reactions = {}, name: ReactionName, person: Person): Reactions {
  const list = reactions[name] ?? [];
  const others = list.filter((reaction) => !isReactionOf(person, reaction));
  const own = { userID: person.userID, userName: person.displayName };
  return { ...reactions, [name]: others.length < list.length ? others : [...list, own] };
}
