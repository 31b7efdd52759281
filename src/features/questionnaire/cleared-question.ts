import { fieldKey } from '@/audits/answering/entry-form';
import { type OpenReport } from '@/audits/answering/open-report';
import { listAllPaths } from '@/audits/attachments/report-files';
import { type Question } from '@/domain/question';

const nothing: Partial<Question> = {
  answer: '',
  answers: [],
  comment: '',
  flag: undefined,
  priority: undefined,
  photos: [],
  videos: [],
  documents: [],
  uom: '',
};

/** Without anything that was entered, in the follow-up questions of all answers too. Their recommendations stay. */
function clearedQuestion(question: Question): Question {
  const { isConditional, conditionalQuestion } = question;
  const cleared = { ...question, ...nothing, remedy: '' };
  if (!isConditional) return cleared;
  const conditions = Object.entries(conditionalQuestion?.conditions ?? {}).map(([answer, followUps]) => [
    answer,
    followUps.map((followUp) => ({ ...followUp, ...nothing })),
  ]);
  return { ...cleared, conditionalQuestion: { ...conditionalQuestion, conditions: Object.fromEntries(conditions) } };
}

/** Files that are still on their way into the question go as well. */
export function clearQuestion(report: OpenReport, position: number): void {
  const path = ['questions', position];
  const question = report.form.getValue<Question>(path)!;
  report.files.giveUpFiles(fieldKey(path));
  report.form.setValue(path, clearedQuestion(question));
  void report.files.deleteUnused(listAllPaths({ questions: [question] }));
}
