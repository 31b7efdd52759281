import { atom, useSetAtom } from 'jotai';

import { useI18nContext } from '@/i18n/i18n-context';
import { useMutation } from '@/services/query/queries';
import { useToastController } from '@/ui';

import { authUsecase } from './account-requests';
import { EmailForm } from './email-form';
import { EmailSentDialog } from './email-sent-dialog';
import { useEmailForm } from './use-email-form';

export const isForgotSuccessVisibleAtom = atom(false);

/** What the back end answers for an address that it doesn't know. */
const UNKNOWN_ADDRESS = 'internal server error';

export function useForgotPasswordMutation() {
  const texts = useI18nContext().LL.auth.login.error;
  const toast = useToastController();
  const setIsSuccessVisible = useSetAtom(isForgotSuccessVisibleAtom);

  return useMutation({
    mutationFn: authUsecase.resetPassword,
    // Without a network it fails and says so, instead of waiting for one.
    networkMode: 'always',
    meta: { skipGlobalError: true },
    onSuccess: () => setIsSuccessVisible(true),
    onError: ({ message }) => {
      const isUnknown = message.toLowerCase() === UNKNOWN_ADDRESS;
      toast.show(texts.failedReset(), {
        message: isUnknown ? texts.invalidUserId() : texts.tryAgainLater(),
        preset: 'error',
      });
    },
  });
}

export function useForgotPasswordFormController() {
  const forgotPasswordMutation = useForgotPasswordMutation();
  return { ...useEmailForm(forgotPasswordMutation), forgotPasswordMutation };
}

export function ForgotPasswordScreen() {
  const texts = useI18nContext().LL.auth.forgotPassword;
  const { forgotPasswordMutation, ...form } = useForgotPasswordFormController();

  return (
    <>
      <EmailForm
        title={texts.forgotPassword()}
        description={texts.forgotDescription()}
        texts={texts}
        submitLabel={texts.getResetLink()}
        isPending={forgotPasswordMutation.isPending}
        form={form}
      />
      <ForgotSuccess />
    </>
  );
}

export function ForgotSuccess() {
  const texts = useI18nContext().LL.auth.forgotPassword.emailSent;
  return (
    <EmailSentDialog
      isVisibleAtom={isForgotSuccessVisibleAtom}
      title={texts.title()}
      description1={texts.description1()}
      description2={texts.description2()}
    />
  );
}
