import { type AnswerFlag, type FlagCount } from './answer-flag';
import { type Coordinates } from './coordinates';
import { type EmailTarget } from './email-target';
import { type Question } from './question';
import { type CategoryAttributes } from './questionnaire';
import { type QuestionProgressDetail } from './questionnaire-progress';
import { type SiteScheduleDetail } from './schedule';
import { type SelfieSignature, type Signature } from './signatures';

/** One audit of one site, or one section of a team's, as the server sends it and the phone keeps it. Times are ISO 8601 texts. */
export interface Report {
  questions: Question[];
  /** The site's id. */
  site?: string;
  /** The `questionnaireID` of the version that is answered. */
  questionnaire?: string;
  /** The schedule's id. */
  scheduleKey?: string;
  /** The auditor's user id. */
  auditor?: string;
  siteName?: string;
  questionnaireName?: string;
  status?: string;
  type?: string;
  sections?: unknown[];
  signatures?: Signature[];
  selfieSignatures?: SelfieSignature[] | null;
  emailTargets?: EmailTarget[] | null;
  categoryAttributes?: CategoryAttributes[];

  datetimeIn?: string;
  datetimeOut?: string;
  datetimeScheduled?: string;
  datetimeSubmitted?: string;
  datetimeUpdated?: string;
  dueDate?: string;
  hasDeadline?: boolean;
  startTime?: number;
  endTime?: number;

  totalQuestions?: number;
  totalAnsweredQuestions?: number;
  totalAnswered?: number;
  /** The members of a `QuestionnaireProgressRecord` under the names that a report keeps them by. */
  questionnaireProgress?: Record<number, boolean>;
  questionnaireProgressDetail?: Record<number, QuestionProgressDetail>;
  questionnaireFlags?: { flagCount: FlagCount; flagColors: Record<number, AnswerFlag | undefined> };

  isAdhoc?: boolean;
  isMakeUp?: boolean;
  makeUpReason?: string;
  journeyKey?: string;
  journeyReportCode?: string;
  grade?: string;
  isGenerated?: boolean;
  isIssueCreated?: boolean;
  isInventoryAdjusted?: boolean;
  isScheduleAdjusted?: boolean;
  downloadURL?: string;
  attachmentFailed?: boolean;
  attachmentsMetadata?: unknown;
  attachmentsMetadataTemp?: unknown;
  metadata?: unknown;
  coordinates?: Coordinates | null;
  isOfflineMode?: boolean;

  /** Only on the phone: the row that the report was started from. */
  schedule?: SiteScheduleDetail;
  /** Only on the phone: checked out, and not yet on the server. */
  isPendingUpload?: boolean;
}
