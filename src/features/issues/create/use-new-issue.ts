import { useMutationState } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { type DefaultValues, type FieldValues, useForm } from 'react-hook-form';
import { Keyboard } from 'react-native';
import { type z } from 'zod';

import { useNewIssueApproval } from '@/features/issues/approval/approval-request';
import { forgetIssues } from '@/features/issues/data/issue-cache';
import { type NewIssue } from '@/features/issues/data/issue-repository';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useUploadFileAttachment } from '@/services/files/use-upload-file-attachment';
import { useLeaveInFront, useRouter } from '@/services/navigation/use-router';
import { useSingleMutation } from '@/services/query/use-single-mutation';
import { forgetAttempt, useIsOpen } from '@/services/session/attempts';
import { drafts } from '@/services/session/drafts';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { useToastController } from '@/ui';
import { useSchemaValidation } from '@/ui/use-schema-validation';

import { addIssue, type Entered } from './add-issue';

export interface NewIssueOptions<Values extends FieldValues> {
  /** Under this name, what is typed and the files stay until the issue is added. */
  draft: string;
  schema: z.ZodType<Values, Values>;
  empty: Values;
  /** Completes the valid values. The files come by themselves. */
  complete: (values: Values) => Omit<NewIssue, 'attachments' | 'approval'>;
  onCreated?: () => void;
}

/** Sends a new issue. Whoever leaves the form meanwhile and comes back finds it still on its way. */
function useCreateIssueMutation<Values extends FieldValues>(options: NewIssueOptions<Values>) {
  const { draft, complete, onCreated } = options;
  const { LL } = useI18nContext();
  const toast = useToastController();
  const [, { clearAttachments }] = useUploadFileAttachment(draft);
  const { clear: clearApproval } = useNewIssueApproval(draft);
  const { data: user } = useAuthedUser();
  const mutationKey = ['create-issue', draft];
  const { mutate } = useSingleMutation({
    mutationKey,
    networkMode: 'always',
    meta: { errorAdvice: LL.errors.keptForLater },
    mutationFn: (content: Entered<Values>) => addIssue({ draft, content, complete, reporter: user?.displayName }),
    onSuccess: ({ isEarlier }) => {
      forgetIssues([]);
      // What was changed since then is still to be sent, if the person wants that.
      if (isEarlier) return;
      drafts.remove(draft);
      clearAttachments();
      clearApproval();
      const { issueCreated, issueCreatedSuccess } = LL.issue.issues.issueDetails;
      toast.show(issueCreated(), { message: issueCreatedSuccess() });
      onCreated?.();
    },
  });
  const last = useMutationState({ filters: { mutationKey }, select: ({ state }) => state }).at(-1);
  const isPending = last?.status === 'pending';
  return {
    mutate,
    isPending,
    /** The server may have the issue, but its answer got lost. */
    mayHaveArrived: useIsOpen(draft) && !isPending,
  };
}

/** The form of a new issue. What was typed outlives its screen and the app. */
export function useNewIssue<Values extends FieldValues>(options: NewIssueOptions<Values>) {
  const { draft, schema, empty } = options;
  const { LL } = useI18nContext();
  const toast = useToastController();
  const { back } = useRouter();
  const leaveInFront = useLeaveInFront();
  const { runWithConnectivityCheck, hasInternetConnection } = useConnectivity();
  const [{ referenceKeys }, { clearAttachments }] = useUploadFileAttachment(draft);
  const { approval, clear: clearApproval } = useNewIssueApproval(draft);
  const { mutate, ...sending } = useCreateIssueMutation(options);
  const { isPending } = sending;
  const [hasArrivedBefore, setHasArrivedBefore] = useState(false);
  const form = useForm<Values, unknown, Values>({
    defaultValues: { ...empty, ...(drafts.read(draft) as object) } as DefaultValues<Values>,
    mode: 'onChange',
    resolver: useSchemaValidation(schema),
  });
  const { watch, reset, handleSubmit } = form;

  useEffect(() => {
    // A store that refuses it has reported that.
    const { unsubscribe } = watch((values) => void drafts.write(draft, values).catch(() => undefined));
    return unsubscribe;
  }, [watch, draft]);

  useEffect(() => {
    if (!isPending) return;
    // Another visit may have sent it: its success empties this form, too.
    return () => {
      if (drafts.has(draft)) return;
      reset(empty);
      drafts.remove(draft);
    };
  }, [isPending, draft, reset, empty]);

  const send = (values: Values) => {
    if (!hasInternetConnection) {
      toast.show(LL.errors.offlineMode(), { message: LL.errors.checkInternetConnection(), preset: 'error' });
      return;
    }
    // What is typed from now on would belong to no issue.
    Keyboard.dismiss();
    mutate(
      { values, attachments: Object.values(referenceKeys), approval },
      {
        onSuccess: ({ isEarlier }) => {
          setHasArrivedBefore(isEarlier);
          if (!isEarlier) leaveInFront(back);
        },
      },
    );
  };

  return {
    form,
    ...sending,
    /** The server has the issue as it was before the last changes. */
    hasArrivedBefore,

    submit: runWithConnectivityCheck(() => void handleSubmit(send)()),

    clear: () => {
      reset(empty);
      drafts.remove(draft);
      clearAttachments();
      clearApproval();
      forgetAttempt(draft);
      setHasArrivedBefore(false);
    },
  };
}
