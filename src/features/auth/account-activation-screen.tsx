import { atom, useSetAtom } from 'jotai';

import { useI18nContext } from '@/i18n/i18n-context';
import { useMutation } from '@/services/query/queries';

import { authUsecase } from './account-requests';
import { EmailForm } from './email-form';
import { EmailSentDialog } from './email-sent-dialog';
import { useEmailForm } from './use-email-form';

export const isActivationSuccessVisibleAtom = atom(false);

export function useActivateAccountMutation() {
  const setIsSuccessVisible = useSetAtom(isActivationSuccessVisibleAtom);
  return useMutation({
    mutationFn: authUsecase.activateAccount,
    // Without a network it fails and says so, instead of waiting for one.
    networkMode: 'always',
    meta: { errorMessage: () => 'Failed to activate account.' },
    onSuccess: () => setIsSuccessVisible(true),
  });
}

export function useActivateAccountFormController() {
  const activateMutation = useActivateAccountMutation();
  return { ...useEmailForm(activateMutation), activateMutation };
}

export function AccountActivationScreen() {
  const texts = useI18nContext().LL.auth.accountActivation;
  const { activateMutation, ...form } = useActivateAccountFormController();

  return (
    <>
      <EmailForm
        title={texts.activateAccount()}
        description={texts.enterDetails()}
        texts={texts}
        submitLabel={texts.verifyAccount()}
        isPending={activateMutation.isPending}
        form={form}
      />
      <ActivationSuccess />
    </>
  );
}

export function ActivationSuccess() {
  const texts = useI18nContext().LL.auth.accountActivation.activationModal;
  return (
    <EmailSentDialog
      isVisibleAtom={isActivationSuccessVisibleAtom}
      title={texts.title()}
      description1={texts.description1()}
      description2={texts.description2()}
    />
  );
}
