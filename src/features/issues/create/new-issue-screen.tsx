import { type PropsWithChildren, useCallback, useRef, useState } from 'react';
import { type FieldValues } from 'react-hook-form';
import { KeyboardAvoidingView, Platform, type ScrollView as ScrollViewRef } from 'react-native';

import { UploadNotice } from '@/features/attachments/upload-notice';
import { UploadSection } from '@/features/camera/upload-section';
import { ApprovalRequest, useNewIssueApproval } from '@/features/issues/approval/approval-request';
import { Field } from '@/features/issues/fields/field';
import { useI18nContext } from '@/i18n/i18n-context';
import { useUploadFileAttachment } from '@/services/files/use-upload-file-attachment';
import { returnTo } from '@/services/navigation/open-screen';
import { ROUTE } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { Alert, Button, Form, Screen, ScreenHeader, ScrollView, XStack, YStack } from '@/ui';
import { ConfirmDialog } from '@/ui/confirm-dialog';

import { ScrollContext } from './new-issue-field';
import { type NewIssueOptions, useNewIssue } from './use-new-issue';

interface Props<Values extends FieldValues> extends NewIssueOptions<Values> {
  title: string;
}

/** A form that reports an issue, with its files. Whoever presses "Add Issue" too early is led to what is missing. */
export function NewIssueScreen<Values extends FieldValues>({
  title,
  children,
  ...options
}: PropsWithChildren<Props<Values>>) {
  const { LL } = useI18nContext();
  const texts = LL.issue.issues.newIssue;
  const { back } = useRouter();
  const { form, isPending, mayHaveArrived, hasArrivedBefore, submit, clear } = useNewIssue(options);
  const [files] = useUploadFileAttachment(options.draft);
  const request = useNewIssueApproval(options.draft);
  const isUnfinished = files.isUnfinished || request.isUnfinished;
  const [isAsking, setIsAsking] = useState(false);
  const scrollView = useRef<ScrollViewRef>(null);
  const scrollTo = useCallback((y: number) => scrollView.current?.scrollTo({ y, animated: true }), []);

  return (
    <Form {...form}>
      <Screen>
        <ScreenHeader>
          <ScreenHeader.BackButton onPress={back} />
          <ScreenHeader.Title px={56} numberOfLines={2} fontSize={16} lineHeight={20}>
            {title}
          </ScreenHeader.Title>
        </ScreenHeader>
        {/* What is typed stays above the keyboard: iPhones move the content, on Android the view shrinks. */}
        <KeyboardAvoidingView enabled={Platform.OS === 'android'} behavior="height" style={{ flex: 1 }}>
          <ScrollView ref={scrollView} f={1} automaticallyAdjustKeyboardInsets keyboardShouldPersistTaps="handled">
            <YStack w="100%" maw={640} als="center" gap="$tw4" p="$tw4">
              {/* What is changed while the issue is on its way would go with the draft, unsent. */}
              <YStack gap="$tw4" pointerEvents={isPending ? 'none' : 'auto'} opacity={isPending ? 0.5 : 1}>
                <ScrollContext.Provider value={scrollTo}>{children}</ScrollContext.Provider>
                <Field label={LL.issue.issues.issueDetails.attachments()}>
                  <UploadSection draft={options.draft} />
                </Field>
                <ApprovalRequest issueDraft={options.draft} />
              </YStack>
              {(mayHaveArrived || hasArrivedBefore) && (
                <Alert variant="warning" ai="center" role="alert">
                  <Alert.Icon />
                  <Alert.Text>{mayHaveArrived ? texts.mayBeAdded() : texts.addedBefore()}</Alert.Text>
                  <Button variant="link" p="$tw1" onPress={() => returnTo(ROUTE.issues)}>
                    {LL.common.issues()}
                  </Button>
                </Alert>
              )}
              <UploadNotice draft={options.draft} />
              <XStack gap="$tw3">
                <Button variant="outlined" disabled={isPending} onPress={() => setIsAsking(true)}>
                  {LL.common.clear()}
                </Button>
                <Button f={1} disabled={isPending || isUnfinished} onPress={submit}>
                  {isPending ? texts.loading() : texts.addIssue()}
                </Button>
              </XStack>
            </YStack>
          </ScrollView>
        </KeyboardAvoidingView>
        <ConfirmDialog
          open={isAsking}
          onOpenChange={setIsAsking}
          title={LL.common.clear()}
          description={texts.clearAll()}
          onConfirm={clear}
        />
      </Screen>
    </Form>
  );
}
