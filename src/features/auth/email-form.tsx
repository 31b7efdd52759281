import { Link } from 'expo-router';
import { useId } from 'react';
import { Controller } from 'react-hook-form';

import { useI18nContext } from '@/i18n/i18n-context';
import { type Translations } from '@/i18n/locales';
import { Button, color, H1, Input, Label, Paragraph, Spinner, Text, YStack } from '@/ui';

import { AuthForm } from './auth-layout';
import { emailRules, type useEmailForm } from './use-email-form';

interface Props {
  title: string;
  description: string;
  texts: Pick<Translations['auth']['forgotPassword'], 'form' | 'backToLogin'>;
  submitLabel: string;
  isPending: boolean;
  form: ReturnType<typeof useEmailForm>;
}

/** The screen of a person who can't sign in yet: one address, one request, and the way back. */
export function EmailForm({ title, description, texts, submitLabel, isPending, form }: Props) {
  const { LL } = useI18nContext();
  const fieldId = useId();
  const submit = form.handleSubmit(form.onSubmit);

  return (
    <AuthForm>
      <YStack gap="$tw2">
        <H1>{title}</H1>
        <Paragraph>{description}</Paragraph>
      </YStack>
      <YStack f={1} jc="space-between" gap="$tw6">
        <Controller
          control={form.control}
          name="email"
          rules={emailRules}
          render={({ field: { onChange, ...field }, fieldState: { invalid } }) => (
            <YStack>
              <Label htmlFor={fieldId}>{texts.form.email.label()}</Label>
              <Input
                {...field}
                id={fieldId}
                aria-label={texts.form.email.label()}
                // Keyboards put a blank after an address that they suggest.
                onChangeText={(text) => onChange(text.trim())}
                onSubmitEditing={() => void submit()}
                placeholder={texts.form.email.placeholder()}
                autoCapitalize="none"
                autoComplete="email"
                textContentType="emailAddress"
                keyboardType="email-address"
                returnKeyType="send"
                error={invalid}
              />
              <Text color="$indicatorred" aria-live="polite">
                {invalid && LL.validation.invalidEmail()}
              </Text>
            </YStack>
          )}
        />
        <YStack gap="$tw3">
          <Button onPress={() => void submit()} icon={isPending && <Spinner color={color.shade0} />}>
            {submitLabel}
          </Button>
          <Link href="/login" asChild>
            <Button variant="outlined" render="a" style={{ textDecorationLine: 'none' }}>
              {texts.backToLogin()}
            </Button>
          </Link>
        </YStack>
      </YStack>
    </AuthForm>
  );
}
