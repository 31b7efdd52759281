import { type Question } from './question';

/** Facts about the questions of one category. */
export interface CategoryAttributes {
  categoryID: string;
  attributes: { key: string; value: string }[];
}

/** One version of a questionnaire. */
export interface Questionnaire {
  questionnaireID: string;
  /** Names the questionnaire across its versions. A schedule's `questionnaireID` is this one. */
  questionnaireIndexID: string;
  title: string;
  questions: Question[];
  organizationID?: string;
  status?: string;
  type?: string;
  disabled?: boolean;
  dateCreated?: string;
  dateUpdated?: string;
  modifiedBy?: string;
  tags?: unknown;
  autoAssignment?: Record<string, unknown>;
  autoAssignmentV2?: unknown;
  hasQvr?: boolean;
  passingCriteria?: unknown;
  passingValue?: unknown;
  passingType?: unknown;
  /** Scored by what is taken off `maxScore` instead of by achieved points. */
  deductionToggle?: boolean;
  maxScore?: number;
  isIndependentIssue?: boolean;
  categoryAttributes?: CategoryAttributes[];
}
