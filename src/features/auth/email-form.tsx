import { Link } from 'expo-router';
import { useId } from 'react';
import { Controller } from 'react-hook-form';
import { KeyboardAvoidingView } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import { type Translations } from '@/i18n/locales';
import { Button, color, H1, Input, Label, Paragraph, ScrollView, Spinner, Text, YStack } from '@/ui';

import { emailRules, type useEmailForm } from './use-email-form';

/** What a scroll view would cut off of a focused button at its edge. */
const FOCUS_RING = 4;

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
    <KeyboardAvoidingView behavior="height" keyboardVerticalOffset={10} style={{ flex: 1 }}>
      <ScrollView
        f={1}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        m={-FOCUS_RING}
        contentContainerStyle={{ flexGrow: 1, gap: 24, padding: FOCUS_RING }}
      >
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
                  onChangeText={onChange}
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
      </ScrollView>
    </KeyboardAvoidingView>
  );
}
