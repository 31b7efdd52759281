import { getMissingFilesText } from '@/features/questionnaire/report-validation';
import { Alert } from '@/ui';

import { useEntered } from './open-question';

/** Says which files the question still asks for. */
export function AttachmentReminder() {
  const missing = useEntered(getMissingFilesText);
  if (!missing) return null;
  return (
    <Alert>
      <Alert.Icon />
      <Alert.Text>{missing}</Alert.Text>
    </Alert>
  );
}
