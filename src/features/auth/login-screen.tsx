import { type ComponentProps, type ReactNode, useId, useRef } from 'react';
import { Controller, FormProvider } from 'react-hook-form';
import { BackHandler, Linking } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import { envConfig } from '@/services/env-config';
import { useRouter } from '@/services/navigation/use-router';
import { Button, color, H1, Input, Label, Paragraph, Spinner, Text, useToastController, XStack, YStack } from '@/ui';
import { useBackPress } from '@/ui/use-back-press';

import { AuthForm } from './auth-layout';
import { MultipleLoginConfirmation } from './login-consent';
import { authLoginController } from './login-controller';

export function LoginScreen() {
  const { form } = authLoginController.useForm();
  authLoginController.useFirebasePreparation();
  useBackPress(true, () => BackHandler.exitApp());

  return (
    <FormProvider {...form}>
      <AuthForm>
        <Introduction />
        <Fields />
        <Footer />
      </AuthForm>
      <MultipleLoginConfirmation />
      <authLoginController.RedirectProvider />
    </FormProvider>
  );
}

function Introduction() {
  const texts = useI18nContext().LL.auth.login;
  return (
    <YStack gap="$tw2">
      <H1>{texts.startJourney()}</H1>
      <Paragraph>{texts.enterDetails()}</Paragraph>
    </YStack>
  );
}

function Fields() {
  const texts = useI18nContext().LL.auth.login.form;
  const { control } = authLoginController.useFormContext();
  const { onSubmit } = authLoginController.useFormSubmit();
  const schema = authLoginController.useFormSchema();
  const passwordInput = useRef<{ focus: () => void }>(null);
  const emailId = useId();
  const passwordId = useId();

  return (
    <YStack gap="$tw4">
      <Controller
        control={control}
        name="email"
        rules={schema.email}
        render={({ field, fieldState: { invalid } }) => (
          <YStack>
            <Label htmlFor={emailId}>{texts.email.label()}</Label>
            <Input.Debounced
              {...field}
              id={emailId}
              aria-label={texts.email.label()}
              debounce={200}
              placeholder={texts.email.placeholder()}
              autoCapitalize="none"
              autoCorrect={false}
              autoComplete="username"
              textContentType="emailAddress"
              returnKeyType="next"
              submitBehavior="submit"
              error={invalid}
              onSubmitEditing={() => passwordInput.current?.focus()}
            />
            <Text color="$indicatorred" aria-live="polite">
              {invalid && schema.email.required}
            </Text>
          </YStack>
        )}
      />
      <Controller
        control={control}
        name="password"
        rules={schema.password}
        render={({ field: { ref, ...field }, fieldState: { invalid } }) => (
          <YStack>
            <Label htmlFor={passwordId}>{texts.password.label()}</Label>
            <Input.Container>
              <Input.Debounced
                {...field}
                ref={(input) => {
                  ref(input);
                  passwordInput.current = input;
                }}
                id={passwordId}
                aria-label={texts.password.label()}
                debounce={200}
                pr="$tw8"
                placeholder={texts.password.placeholder()}
                autoCapitalize="none"
                autoComplete="current-password"
                textContentType="password"
                returnKeyType="done"
                error={invalid}
                onSubmitEditing={onSubmit}
              />
              <Input.RightItems>
                <Input.PasswordVisibilityButton />
              </Input.RightItems>
            </Input.Container>
            <Text color="$indicatorred" aria-live="polite">
              {invalid && schema.password.required}
            </Text>
          </YStack>
        )}
      />
      <ForgotPassword />
      <SubmitButton />
    </YStack>
  );
}

function ForgotPassword() {
  const { LL } = useI18nContext();
  const { push } = useRouter();
  return (
    <LinkButton als="flex-end" onPress={() => push('/forgot-password')}>
      {LL.auth.login.forgotPassword()}
    </LinkButton>
  );
}

function SubmitButton() {
  const { LL } = useI18nContext();
  const { onSubmit } = authLoginController.useFormSubmit();
  const { isPending } = authLoginController.useSubmissionStatus();
  return (
    <Button disabled={isPending} icon={isPending && <Spinner color={color.shade0} />} onPress={onSubmit}>
      {LL.auth.login.login()}
    </Button>
  );
}

function Footer() {
  const texts = useI18nContext().LL.auth.login.footer;
  return (
    <YStack mt="auto" gap="$tw6">
      <Question text={texts.firstTime()}>
        <AccountActivation />
      </Question>
      <Question text={texts.needHelp()}>
        <ContactUs />
      </Question>
    </YStack>
  );
}

function Question({ text, children }: { text: string; children: ReactNode }) {
  return (
    <XStack ai="center" jc="center" flexWrap="wrap" columnGap="$tw2">
      <Paragraph>{text}</Paragraph>
      {children}
    </XStack>
  );
}

function AccountActivation() {
  const { LL } = useI18nContext();
  const { push } = useRouter();
  return <LinkButton onPress={() => push('/account-activation')}>{LL.auth.login.footer.activateAccount()}</LinkButton>;
}

function ContactUs() {
  const { LL } = useI18nContext();
  const toast = useToastController();

  async function openSupportChat() {
    try {
      await Linking.openURL(envConfig.supportChatUrl);
    } catch {
      toast.show(LL.auth.login.openWhatsappError.title(), {
        message: 'Please make sure you have WhatsApp installed on your device.',
        preset: 'error',
      });
    }
  }

  return <LinkButton onPress={openSupportChat}>{LL.auth.login.footer.contactUs()}</LinkButton>;
}

function LinkButton(props: ComponentProps<typeof Button>) {
  return <Button variant="link" p={0} fontWeight="$400" hitSlop={12} {...props} />;
}
