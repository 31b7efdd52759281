import { useMutationState } from '@tanstack/react-query';
import { atom, useAtom, useAtomValue, useSetAtom } from 'jotai';
import { useEffect, useEffectEvent, useMemo } from 'react';
import { useForm as useHookForm, useFormContext as useHookFormContext } from 'react-hook-form';

import { useI18nContext } from '@/i18n/i18n-context';
import { firebaseRepository } from '@/services/firebase/firebase-repository';
import { ROUTE, ROUTE_NAME } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { isUnderWay, useSingleMutation } from '@/services/query/use-single-mutation';
import { authMutationKey, authState, authStateRepository } from '@/services/session/auth-state';
import { reportDebouncedInputs, useToastController } from '@/ui';

import { type AuthenticationResult, authenticateUserUseCase, type LoginCredentials } from './login-authentication';
import { completeLoginUseCase } from './login-completion';
import { isCancelledLogin, loginFailureText } from './login-failure';

/** A login that waits until the person agrees to end the account's session on another device. */
const inProgressLoginAtom = atom<AuthenticationResult | null>(null);

/** Without a network a step fails and says so, instead of waiting for one. */
const eitherStep = { networkMode: 'always', meta: { skipGlobalError: true } } as const;

/** The toast about a failure goes when the next attempt begins. */
function useFailureToast() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  return {
    onMutate: () => toast.hide(),
    onError: (error: Error) => {
      if (isCancelledLogin(error)) return;
      const { title, message } = loginFailureText(error, LL);
      toast.show(title, { message, preset: 'error' });
    },
  };
}

function useAuthenticateUser() {
  const setInProgressLogin = useSetAtom(inProgressLoginAtom);
  const completeLogin = useCompleteLogin().mutation;
  const mutation = useSingleMutation({
    ...eitherStep,
    ...useFailureToast(),
    mutationKey: authMutationKey.authenticateUser,
    waitsFor: [authMutationKey.completeLogin],
    mutationFn: authenticateUserUseCase.execute,
    onSuccess: (result) => {
      if (result.isMultipleDeviceLogin) {
        setInProgressLogin(result);
      } else {
        completeLogin.mutate(result);
      }
    },
  });
  return { mutation };
}

function useCompleteLogin() {
  const setInProgressLogin = useSetAtom(inProgressLoginAtom);
  const mutation = useSingleMutation({
    ...eitherStep,
    ...useFailureToast(),
    mutationKey: authMutationKey.completeLogin,
    mutationFn: completeLoginUseCase.execute,
    onSettled: () => setInProgressLogin(null),
  });
  return { mutation };
}

const useAuthenticateUserMutationState = () =>
  useMutationState({ filters: { mutationKey: authMutationKey.authenticateUser } }).at(-1);

const useCompleteLoginMutationState = () =>
  useMutationState({ filters: { mutationKey: authMutationKey.completeLogin } }).at(-1);

function useSubmissionStatus() {
  const steps = [useAuthenticateUserMutationState(), useCompleteLoginMutationState()];
  return {
    isPending: steps.some((step) => step?.status === 'pending'),
    isSuccess: steps.some((step) => step?.status === 'success'),
  };
}

function useMultipleDeviceLogin() {
  const [inProgressAuth, setInProgressAuth] = useAtom(inProgressLoginAtom);
  const { mutation } = useCompleteLogin();

  function handleConcent(isGiven: boolean) {
    if (!inProgressAuth) throw new Error('No in progress auth found');
    if (isGiven) {
      mutation.mutate(inProgressAuth);
    } else if (!isUnderWay(authMutationKey.completeLogin)) {
      setInProgressAuth(null);
      authStateRepository.clearAuth();
    }
  }

  return { handleConcent, inProgressAuth };
}

/** The rules of each field. The server judges what is entered. */
function useFormSchema() {
  const { LL } = useI18nContext();
  return useMemo(
    () => ({
      email: { required: LL.auth.login.form.email.placeholder() },
      password: { required: LL.validation.invalidPassword() },
    }),
    [LL],
  );
}

function useForm() {
  const form = useHookForm<LoginCredentials>({ defaultValues: { email: '', password: '' } });
  return { form };
}

const useFormContext = () => useHookFormContext<LoginCredentials>();

function useFormSubmit() {
  const { handleSubmit } = useFormContext();
  const { mutation } = useAuthenticateUser();

  // Phone keyboards add a blank after a word.
  const submit = handleSubmit(({ email, password }) => mutation.mutate({ email: email.trim(), password }));

  return {
    onSubmit: () => {
      reportDebouncedInputs();
      void submit();
    },
  };
}

/** Milliseconds that the screen has for itself first. */
const PREPARATION_DELAY = 500;

/** Loads Firebase while the person types, because a login needs it. */
function useFirebasePreparation() {
  useEffect(() => {
    // Without a network it fails, and the login tries again.
    const prepare = () => firebaseRepository.getAuth().catch(() => undefined);
    const timer = setTimeout(prepare, PREPARATION_DELAY);
    return () => clearTimeout(timer);
  }, []);
}

/** Leaves for the home page as soon as there is a session. */
function RedirectProvider() {
  const isSignedIn = useAtomValue(authState.status) === 'authenticated';
  const { replace } = useRouter();
  const goHome = useEffectEvent(() => replace(ROUTE[ROUTE_NAME.HOME]));

  useEffect(() => {
    if (isSignedIn) goHome();
  }, [isSignedIn]);

  return null;
}

/** What the sign-in screen does. */
export const authLoginController = {
  inProgressLoginAtom,
  useAuthenticateUser,
  useAuthenticateUserMutationState,
  useMultipleDeviceLogin,
  useCompleteLogin,
  useCompleteLoginMutationState,
  useForm,
  useFormContext,
  useFormSubmit,
  useSubmissionStatus,
  useFirebasePreparation,
  RedirectProvider,
  useFormSchema,
};
