import { useIsMutating } from '@tanstack/react-query';

import { useAddMentioned } from '@/features/issues/data/issue-mutations';
import { useI18nContext } from '@/i18n/i18n-context';
import { useSingleMutation } from '@/services/query/use-single-mutation';
import { useAuthedUser } from '@/services/users/use-authed-user';

import { findPostedComment, isEmpty, postComment, type Posting } from './post-comment';

interface Options extends Pick<Posting, 'issue' | 'draft' | 'afterwards'> {
  /** Nothing is left in the draft. */
  onSent?: () => void;
}

/** Sends what was written about an issue; whom it mentions becomes a member. Whoever goes away meanwhile finds it sent. */
export function useSendComment({ onSent, ...comment }: Options) {
  const { issue, draft } = comment;
  const { LL } = useI18nContext();
  const { data: user } = useAuthedUser();
  const onPosted = useAddMentioned(issue);
  const mutationKey = ['send-comment', draft];
  const { mutate } = useSingleMutation({
    mutationKey,
    networkMode: 'always',
    meta: { errorAdvice: LL.errors.keptForLater },
    mutationFn: async (work: (posting: Posting) => Promise<boolean>) => {
      if (!user) throw new Error('Nobody is signed in');
      return work({ ...comment, user, onPosted });
    },
    onSuccess: (isSent) => {
      if (isSent && isEmpty(draft)) onSent?.();
    },
  });
  return {
    send: () => mutate(postComment),
    /** For a comment that may have arrived without a reply. Posts nothing. */
    lookForArrived: () => user && mutate(findPostedComment),
    isSending: useIsMutating({ mutationKey }) > 0,
  };
}
