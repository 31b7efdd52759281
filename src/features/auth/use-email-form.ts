import { type UseMutationResult } from '@tanstack/react-query';
import { useRef } from 'react';
import { useForm } from 'react-hook-form';

import { isEmailAddress } from '@/domain/email-address';
import { useToastController } from '@/ui';

import { type AccountEmail } from './account-requests';

/** The rules of the field `email`. Its message isn't kept with the error: it follows the language. */
export const emailRules = { validate: isEmailAddress };

type Request = Pick<UseMutationResult<unknown, Error, AccountEmail>, 'mutate'>;

/** A form that asks the back end to write to an address. */
export function useEmailForm(request: Request) {
  const form = useForm<AccountEmail>({ defaultValues: { email: '' } });
  const toast = useToastController();
  const addressOnItsWay = useRef<string>(undefined);

  /** A second press sends nothing while the same address is on its way; a corrected one goes out at once. */
  function onSubmit(account: AccountEmail) {
    if (addressOnItsWay.current === account.email) return;
    addressOnItsWay.current = account.email;
    // The last attempt's failure isn't true for this one.
    toast.hide();
    request.mutate(account, { onSettled: () => (addressOnItsWay.current = undefined) });
  }

  return { ...form, onSubmit };
}
