import { hasEnoughFiles } from '@/domain/has-enough-files';
import { type Question } from '@/domain/question';
import { useI18nContext } from '@/i18n/i18n-context';
import { Alert } from '@/ui';

import { useEntered } from './open-question';

/** Says which files the question still asks for. */
export function AttachmentReminder() {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.attachment;
  const missing = useEntered((question: Question) => {
    const { photos, photoMinimum, videos, videoLimit, documents, documentMinimum } = question;
    return [
      !hasEnoughFiles(photos, photoMinimum) && `${photoMinimum} ${texts.photos()}`,
      // The question is complete only with as many videos as it allows.
      !hasEnoughFiles(videos, videoLimit) && `${videoLimit} ${texts.videos()}`,
      !hasEnoughFiles(documents, documentMinimum) && `${documentMinimum} ${texts.documents()}`,
    ]
      .filter(Boolean)
      .join(', ');
  });
  if (!missing) return null;
  return (
    <Alert>
      <Alert.Icon />
      <Alert.Text>
        {texts.attachAtLeast()} {missing}.
      </Alert.Text>
    </Alert>
  );
}
