/*
 * Connects the files of a question to the general file section. The form supplies the current
 * lists and details, the question supplies the limits, and changes go back through the owner from
 * `useQuestionFiles`. The outer component decides whether there is anything to show, so the inner
 * one watches the form only when it is drawn.
 */
import { useFieldValue } from '@/audits/answering/use-entry-form';
import { getAttachmentMetadataKey } from '@/audits/attachments/attachment-metadata';
import { isMissing } from '@/audits/attachments/missing-files';
import { questionFileKinds } from '@/audits/attachments/report-files';
import { type CachedReport } from '@/audits/reports/cached-report';
import { type Question } from '@/domain/question';
import { useAllowQuestionnaireAccessGallery } from '@/features/attachments/gallery-access';
import { FileSection } from '@/features/camera/file-section';
import { useQuestion } from '@/features/questionnaire/question/open-question';
import { useReportForm } from '@/features/questionnaire/report-form';

import { useQuestionFiles } from './question-files';

interface Props {
  /** What the names of its files begin with. */
  filePath: string;
}

/** How many files the question takes. With fewer than it asks for, it could never be finished. */
const getLimits = (question: Question) => ({
  photos: Math.max(question.photoLimit ?? 0, question.photoMinimum ?? 0),
  videos: question.videoLimit ?? 0,
  documents: Math.max(question.documentLimit ?? 0, question.documentMinimum ?? 0),
});

/** The photos, videos and documents of the question around it. */
export function QuestionnaireAttachments({ filePath }: Props) {
  const { question } = useQuestion();
  // Room for one kind is enough. Files that are already there show the section too, even where
  // each limit is 0, so they don't vanish from the question.
  const hasRoom = Object.values(getLimits(question)).some((limit) => limit > 0);
  if (!hasRoom && !questionFileKinds.some((kind) => question[kind]?.length)) return null;
  return <Attachments filePath={filePath} />;
}

function useFiles() {
  const { path } = useQuestion();
  // The three hooks run at each draw in the same order, as React requires, and a kind without a
  // list becomes an empty one.
  return {
    photos: useFieldValue<Question['photos']>([...path, 'photos']) ?? [],
    videos: useFieldValue<Question['videos']>([...path, 'videos']) ?? [],
    documents: useFieldValue<Question['documents']>([...path, 'documents']) ?? [],
  };
}

function Attachments({ filePath }: Props) {
  const { path, question } = useQuestion();
  // Used to read `allowGallery` at `path[1]`, the index of the main question. The path of a
  // follow-up question starts with the same index, so it goes by the setting of the question it
  // belongs to.
  const form = useReportForm();
  const missingFiles = useFieldValue<string[]>(['missingFiles']);
  const details = useFieldValue<CachedReport['attachmentDetails']>(['attachmentDetails']);
  return (
    <FileSection
      owner={useQuestionFiles(filePath)}
      files={useFiles()}
      limits={getLimits(question)}
      isGalleryAllowed={useAllowQuestionnaireAccessGallery(form.getValue(['questions', path[1]!, 'allowGallery']))}
      isMissing={(file) => isMissing(missingFiles, file)}
      titleOf={(file) => details?.[getAttachmentMetadataKey(file)]?.name}
    />
  );
}
