import { useMutationState } from '@tanstack/react-query';
import { useEffect } from 'react';
import { type DefaultValues, type FieldValues, useForm } from 'react-hook-form';
import { type z } from 'zod';

import { useNewIssueApproval } from '@/features/issues/approval/approval-request';
import { forgetIssues } from '@/features/issues/data/issue-cache';
import { type NewIssue } from '@/features/issues/data/issue-repository';
import { issueUsecase } from '@/features/issues/data/issue-usecase';
import { useI18nContext } from '@/i18n/i18n-context';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useUploadFileAttachment } from '@/services/files/use-upload-file-attachment';
import { useRouter } from '@/services/navigation/use-router';
import { useSingleMutation } from '@/services/query/use-single-mutation';
import { drafts } from '@/services/session/drafts';
import { useToastController } from '@/ui';
import { useSchemaValidation } from '@/ui/use-schema-validation';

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
function useCreateIssueMutation(draft: string, onCreated: (() => void) | undefined) {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const [, { clearAttachments }] = useUploadFileAttachment(draft);
  const { clear: clearApproval } = useNewIssueApproval(draft);
  const mutationKey = ['create-issue', draft];
  const { mutate } = useSingleMutation({
    mutationKey,
    networkMode: 'always',
    mutationFn: issueUsecase.createIssue,
    onSuccess: () => {
      drafts.remove(draft);
      clearAttachments();
      clearApproval();
      const { issueCreated, issueCreatedSuccess } = LL.issue.issues.issueDetails;
      toast.show(issueCreated(), { message: issueCreatedSuccess() });
      forgetIssues([]);
      onCreated?.();
    },
  });
  const last = useMutationState({ filters: { mutationKey }, select: ({ state }) => state }).at(-1);
  return {
    mutate,
    isPending: last?.status === 'pending',
    /** The server may have the issue, but its answer got lost. */
    mayHaveArrived: last?.error instanceof NoAnswerError,
  };
}

/** The form of a new issue. What was typed outlives its screen and the app. */
export function useNewIssue<Values extends FieldValues>(options: NewIssueOptions<Values>) {
  const { draft, schema, empty, complete, onCreated } = options;
  const { LL } = useI18nContext();
  const toast = useToastController();
  const { back } = useRouter();
  const { runWithConnectivityCheck, hasInternetConnection } = useConnectivity();
  const [{ referenceKeys }, { clearAttachments }] = useUploadFileAttachment(draft);
  const { approval, clear: clearApproval } = useNewIssueApproval(draft);
  const { mutate, ...sending } = useCreateIssueMutation(draft, onCreated);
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

  const send = (values: Values) => {
    if (!hasInternetConnection) {
      toast.show(LL.errors.offlineMode(), { message: LL.errors.checkInternetConnection(), preset: 'error' });
      return;
    }
    mutate({ ...complete(values), attachments: Object.values(referenceKeys), approval }, { onSuccess: back });
  };

  return {
    form,
    ...sending,

    submit: runWithConnectivityCheck(() => void handleSubmit(send)()),

    clear: () => {
      reset(empty);
      drafts.remove(draft);
      clearAttachments();
      clearApproval();
    },
  };
}
