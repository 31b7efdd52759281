/*
 * Shows a sheet for writing a comment, with mentions and files. The text isn't kept in component
 * state: it is read from and written to the draft of the given name, and uploads go by the same
 * name. The parent decides when the sheet is open and what sending means; this code only decides
 * when the button may be pressed.
 */
import { type ReactNode, useMemo } from 'react';

import { UploadNotice } from '@/features/attachments/upload-notice';
import { UploadSection } from '@/features/camera/upload-section';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useUploadFileAttachment } from '@/services/files/use-upload-file-attachment';
import { useOverAllUsersQuery } from '@/services/look-ups/users';
import { Button, Sheet, Spinner, YStack } from '@/ui';
import { MentionInput } from '@/ui/mention-input';
import { SheetHeader } from '@/ui/sheet-header';

import { changeCommentDraft, useCommentDraft } from './comment-draft';

/** With the markup of mentions. */
const MAX_LENGTH = 250;

interface Props {
  title: string;
  subtitle?: string;
  placeholder: string;
  /** The name under which text and files stay until they are sent. */
  draft: string;
  isOpen: boolean;
  onClose: () => void;
  isSending: boolean;
  onSubmit: () => void;
  /** Stands above the text. */
  children?: ReactNode;
  /** A text that may be left out, and takes no files. */
  isOptional?: boolean;
}

/** Where people write about an issue, mention others and add files. */
export function CommentSheet({ title, subtitle, isOpen, onClose, ...props }: Props) {
  // An optional text has no upload section, so its sheet is as high as its content; otherwise it
  // takes 85 percent of the screen. Hidden children are unmounted, which loses no text because the
  // draft holds it.
  return (
    <Sheet
      modal
      open={isOpen}
      onOpenChange={(open: boolean) => !open && onClose()}
      {...(props.isOptional ? { snapPointsMode: 'fit' } : { snapPoints: [85] })}
      disableDrag
      unmountChildrenWhenHidden
    >
      <Sheet.Overlay />
      <Sheet.Frame>
        <SheetHeader title={title} subtitle={subtitle} />
        <Composer {...props} />
      </Sheet.Frame>
    </Sheet>
  );
}

function Composer({
  placeholder,
  draft,
  isSending,
  onSubmit,
  children,
  isOptional,
}: Omit<Props, 'title' | 'isOpen' | 'onClose'>) {
  const { LL } = useI18nContext();
  const texts = LL.issue.issues.issueActivity;
  const { runWithConnectivityCheck } = useConnectivity();
  const { text } = useCommentDraft(draft);
  // While a file of this draft is unfinished, the button stays disabled, so that a comment isn't
  // sent without it.
  const [{ isUnfinished }] = useUploadFileAttachment(draft);
  const { data: users } = useOverAllUsersQuery();
  const candidates = useMemo(
    () =>
      (users ?? [])
        .map(({ userID, displayName, email }) => ({ id: userID, name: displayName || email || '' }))
        .filter(({ name }) => name),
    [users],
  );
  return (
    <Sheet.ScrollView keyboardShouldPersistTaps="handled">
      <YStack gap="$tw3" px="$tw4" pb="$tw4">
        {children}
        <MentionInput
          autoFocus
          value={text}
          onChange={(changed) => changeCommentDraft(draft, { text: changed })}
          candidates={candidates}
          maxLength={MAX_LENGTH}
          placeholder={placeholder}
        />
        <Button
          disabled={(!text.trim() && !isOptional) || isUnfinished || isSending}
          icon={isSending && <Spinner color="$shade0" />}
          onPress={runWithConnectivityCheck(onSubmit)}
        >
          {isSending ? texts.submitting() : texts.submit()}
        </Button>
        <UploadNotice draft={draft} />
        {!isOptional && <UploadSection draft={draft} />}
      </YStack>
    </Sheet.ScrollView>
  );
}
