import { atom } from 'jotai';

import { type ReportKey, reportService } from '@/audits/reports/report-service';
import { type Question } from '@/domain/question';
import { getQuestionnaireProgress, type QuestionnaireProgressRecord } from '@/domain/questionnaire-progress';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { rootStateStore } from '@/services/stores/root-state-store';

import { presentReport } from './present-report';
import { showSectionProgress } from './team-section-progress';

const WAIT_MS = 500;

const computeProgress = (questions: Question[]): QuestionnaireProgressRecord => ({
  ...getQuestionnaireProgress(questions),
  total: questions.length,
});

const waiting = new Set<AnswerKeeper>();

/** For whoever is about to let go of a report: puts on the phone what screens still hold. */
export const keepAll = () => Promise.all([...waiting].map((keeper) => keeper.keep()));

/** The answers of a screen. Each change gives a new list. */
export interface Answers {
  get(): Question[];
  replace(questions: Question[]): void;
}

/** Keeps the answers of one screen on the phone, and counts them. */
export class AnswerKeeper {
  readonly progressAtom;
  /** The last write failed: what was entered since then is on the screen alone. */
  readonly isFailingAtom = atom(false);

  private timer?: ReturnType<typeof setTimeout>;
  private kept?: Question[];
  private lastWrite = Promise.resolve();

  constructor(
    private readonly report: ReportKey,
    private readonly answers: Answers,
  ) {
    this.progressAtom = atom(computeProgress(answers.get()));
  }

  /** After a change. Several in a row cost one write, and who never pauses loses no more than those of one wait. */
  keepSoon = (): void => {
    waiting.add(this);
    this.timer ??= setTimeout(() => void this.keep(), WAIT_MS);
  };

  /** Now, for whoever leads away from the answers. Resolves when the phone has stored them, or has refused to. */
  keep = (): Promise<void> => {
    waiting.delete(this);
    clearTimeout(this.timer);
    this.timer = undefined;
    const questions = this.answers.get();
    if (questions !== this.kept) {
      this.kept = questions;
      this.lastWrite = this.write(questions);
    }
    return this.lastWrite;
  };

  /** Back on the screen: another one may have changed the answers on the phone. */
  takeOver = (): void => {
    // What the phone doesn't have yet is newer.
    if (this.answers.get() !== this.kept) return;
    const questions = reportService.getCache(presentReport(this.report))?.questions;
    if (!questions?.length || JSON.stringify(questions) === JSON.stringify(this.kept)) return;
    this.kept = questions;
    this.answers.replace(questions);
    rootStateStore.set(this.progressAtom, computeProgress(questions));
  };

  private async write(questions: Question[]): Promise<void> {
    const progress = computeProgress(questions);
    rootStateStore.set(this.progressAtom, progress);
    this.showInTeam(progress);
    const { progress: questionnaireProgress, progressDetail: questionnaireProgressDetail } = progress;
    const { count: totalAnswered, flagCount, flagColors } = progress;
    const questionnaireFlags = { flagCount, flagColors };
    const value = { questions, questionnaireProgress, questionnaireProgressDetail, questionnaireFlags, totalAnswered };
    try {
      await reportService.updateCache({ ...this.report, value });
      rootStateStore.set(this.isFailingAtom, false);
    } catch (error) {
      // The next change, or the next attempt to leave, writes them again.
      this.kept = undefined;
      rootStateStore.set(this.isFailingAtom, true);
      observabilitySentry.logError(error);
    }
  }

  private showInTeam({ count, total }: QuestionnaireProgressRecord) {
    const { firebaseReportID: reportID, auditType, sectionIndex } = this.report;
    if (auditType !== 'team' || sectionIndex === undefined) return;
    showSectionProgress({ reportID, sectionIndex, answeredCount: count, totalQuestions: total });
  }
}
