import { type AnswerFlag } from './answer-flag';
import { type QuestionTypes } from './question-types';
import { type ValueOf } from './value-of';

export const ScaleType = {
  TypeOne: 'type-1',
  TypeTwo: 'type-2',
} as const;
export type ScaleType = ValueOf<typeof ScaleType>;

/** The top of each scale. */
export const QuestionnaireScaleRange = {
  'type-1': 5,
  'type-2': 10,
} as const satisfies Record<ScaleType, number>;

/** The flag of an option inside a question. Answers carry an `AnswerFlag`. */
export type OptionFlag = 'green' | 'yellow' | 'red';

export interface RangeOptions {
  rangeFrom: number;
  rangeTo: number;
  flag?: OptionFlag;
}

export interface ChecklistItem {
  label: string;
  hasRedFlag?: boolean;
}

export interface ScoredChoice {
  label: string;
  score?: number;
  flag?: OptionFlag;
}

export interface ConditionalQuestion {
  /** From an answer to the follow-up questions that it opens. */
  conditions: Record<string, Question[]>;
  matchingQuestion?: Record<string, unknown>;
  level?: unknown;
}

/** One question of a questionnaire, with its answer once it stands in a report. */
export interface Question {
  type: QuestionTypes;
  content?: string;
  reference?: string;
  category?: string;
  categoryID?: string;
  subCategory?: string;
  subCategoryID?: string;
  tags?: unknown;
  /** Offers no "not applicable" when true. */
  answerRequired?: boolean;

  /** An `AnswerFlag`, the chosen label, a number, the text being typed, or "not-applicable". */
  answer?: string | number | null;
  /** The chosen labels of a checklist, or "not-applicable" alone. */
  answers?: string[];
  /** The answer itself of an open question. */
  comment?: string;
  /** The flag of the chosen option of a multiple choice with scores. */
  flag?: AnswerFlag;
  priority?: string | null;
  remedy?: string;
  /** The chosen one of `uomOptions`, the units of a number. */
  uom?: string;
  uomOptions?: string[];

  multipleChoices?: string[];
  multipleChoiceScore?: ScoredChoice[];
  checklists?: unknown[];
  checklistsV2?: ChecklistItem[];
  rangeOptions?: RangeOptions[];
  minRange?: number;
  maxRange?: number;
  flagLabel?: Partial<Record<OptionFlag, string>> | null;
  potentialRemedies?: string[];

  /** The top of a score question's scale. */
  score?: number;
  scoreWeight?: number;
  /** The scale runs from minus `score` to `score`. */
  negativeScoreToggle?: boolean;
  categoryWeights?: number | null;
  topScoreLabel?: string;
  bottomScoreLabel?: string;
  scaleType?: ScaleType;
  toggle?: unknown[];

  isConditional?: boolean;
  conditionalQuestion?: ConditionalQuestion | null;

  isTriggerIssue?: boolean;
  issueFlag?: string;
  thresholdValue?: unknown;
  isIndependentIssue?: boolean;

  photos?: string[];
  photoMinimum?: number;
  photoLimit?: number;
  photosSignedUrl?: string[];
  videos?: string[];
  videoMinimum?: number;
  videoLimit?: number;
  documents?: string[];
  documentMinimum?: number;
  documentLimit?: number;
  allowGallery?: boolean;

  sku?: string;
  inventory?: { in: number; out: number; final: number } | null;
  skuInventory?: Record<string, unknown> | null;
  competitorAnalysis?: Record<string, unknown> | null;

  detectPPE?: string;
  detectPPEResult?: string;
  visionDetection?: string;
  visionDetectionResult?: string;
  useImageDetection?: boolean;
  imageDetectionScore?: unknown;
  imageDetectionResult?: boolean;
  imageDetectionKeywords?: string;
  imageDetectionScoresForPhotos?: unknown[];
}
