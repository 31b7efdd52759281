import { type UploadResult } from '@/audits/attachments/upload-report-attachments';
import { type Translations } from '@/i18n/locales';

/** Why a sync isn't complete. What the phone no longer has doesn't come with the next one either. */
export const getFailedFilesText = (failed: UploadResult['failed'], { errors, questionnaire }: Translations) =>
  failed.some(({ isGone }) => !isGone) ? errors.filesNotUploaded() : questionnaire.summary.someAttachmentsHaveIssue();
