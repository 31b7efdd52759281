/*
 * Builds the questions of an audit and the parts that they carry. `Question` and `RangeOptions`
 * take a row of values, so the order of their fields is also the order of their arguments, while
 * `ConditionalQuestion` reads a source object by name. Fields are filled from top to bottom, and a
 * rule may read what the record already holds: `inventory` needs `type` and `sku`, and
 * `thresholdValue` needs `isTriggerIssue`, which needs `type`. Moving a field can therefore break
 * both the callers and the rules below it. The two classes without a base just hold starting
 * values.
 */
import {
  type ChecklistItem,
  type ConditionalQuestion as ConditionalQuestionData,
  type OptionFlag,
  type Question as QuestionData,
  type RangeOptions as RangeOptionsData,
  type ScaleType,
  type ScoredChoice,
} from '@/domain/question';
import { type QuestionTypes } from '@/domain/question-types';

import { always, ifAbsent, ifLeftOut, or, unchanged } from './fill-rules';
import { type FieldsOf, positional, record } from './record';

/**
 * The constructor accepts `unknown` values, so the compiler doesn't notice swapped arguments. `new
 * RangeOptions(1, 5, 'green')` puts 1 in `rangeFrom` and 5 in `rangeTo`; nothing checks that the
 * first is the smaller one.
 */
export class RangeOptions
  extends positional({
    rangeFrom: or(0),
    rangeTo: or(0),
    flag: or<OptionFlag>('green'),
  })
  implements FieldsOf<RangeOptionsData> {}

/**
 * Starts with 0 in and 0 out but -1 as `final`, unlike the `inventory` that `Question` fills in,
 * where all three start at -1.
 */
export class InventoryQuestion {
  in = 0;
  out = 0;
  final = -1;
}

/**
 * Prices and the start and end dates are texts, while `promotionIndefiniteEndDate` is a number.
 * What starts as `null` is typed `unknown`, so a reader has to narrow it first.
 */
export class CompetitorAnalysisQuestion {
  company: unknown = null;
  promotionType: unknown = null;
  productCategory: unknown = null;
  productTargetMarket: unknown = null;
  productVariant: unknown = null;
  productStores: unknown = null;
  form = 'promotion';
  promotionTitle = '';
  promotionDisplayLocation = '';
  promotionDetail = '';
  promotionIndefiniteEndDate = 0;
  productName = '';
  productPriceFrom = '';
  productPriceTo = '';
  productDescription = '';
  promotionStartDate = '';
  promotionEndDate = '';
}

/**
 * `conditions` holds a list of questions under each text key. They are plain question data:
 * nothing here turns them into `Question` instances.
 */
export class ConditionalQuestion
  extends record({
    conditions: or<Record<string, QuestionData[]>>({}),
    matchingQuestion: or({}),
    level: unchanged(),
  })
  implements FieldsOf<ConditionalQuestionData> {}

/**
 * `new Question(type, content, …)`: photos and videos take their limit before their minimum, documents after it.
 * A `flag` comes with the answer.
 */
export class Question
  extends positional({
    type: or<QuestionTypes>('binary'),
    content: or(''),
    reference: or(''),
    photoLimit: or(0),
    videoLimit: or(0),
    photoMinimum: or(0),
    videoMinimum: or(0),
    potentialRemedies: or<string[]>([]),
    multipleChoices: or<string[]>([]),
    checklists: or([]),
    answer: or<string | number>(''),
    answers: or<string[]>([]),
    comment: or(''),
    photos: or<string[]>([]),
    videos: or<string[]>([]),
    category: or(''),
    score: or(0),
    scoreWeight: or(({ score }: { score: number }) => score),
    answerRequired: ifLeftOut(true),
    remedy: or(''),
    sku: or(''),
    inventory: always(({ type, sku }: { type: string; sku: string }) =>
      type === 'inventory' && sku ? { in: -1, out: -1, final: -1 } : null,
    ),
    skuInventory: always(({ type }: { type: string }): Record<string, unknown> | null =>
      type === 'inventory-v2' ? {} : null,
    ),
    rangeOptions: or<RangeOptions[]>([]),
    maxRange: or(0),
    minRange: or(0),
    tags: or(null),
    flagLabel: or<Partial<Record<OptionFlag, string>> | null>(null),
    categoryID: ifLeftOut(''),
    detectPPE: ifLeftOut('none'),
    detectPPEResult: ifLeftOut(''),
    competitorAnalysis: ifLeftOut<Record<string, unknown> | null>(null),
    isConditional: ifLeftOut(false),
    conditionalQuestion: or<ConditionalQuestion | null>(null),
    checklistsV2: or<ChecklistItem[]>([]),
    photosSignedUrl: ifLeftOut<string[]>([]),
    documentMinimum: ifLeftOut(0),
    documentLimit: ifLeftOut(0),
    documents: ifLeftOut<string[]>([]),
    visionDetection: ifLeftOut('none'),
    visionDetectionResult: ifLeftOut(''),
    multipleChoiceScore: ifLeftOut<ScoredChoice[]>([]),
    topScoreLabel: ifAbsent(''),
    bottomScoreLabel: ifAbsent(''),
    scaleType: ifAbsent<ScaleType>('type-1'),
    priority: or(''),
    // Holds for score questions alone, and turns what is given into a boolean: `'score'` with 1
    // gives `true`, `'binary'` with `true` gives `false`. It reads the filled `type`, so a
    // question without one counts as `'binary'`.
    isTriggerIssue: (given, { record: { type } }) => type === 'score' && Boolean(given),
    allowGallery: or(false),
    // Must stay below `isTriggerIssue`, whose final value it reads. A score question with the
    // trigger on and a threshold of 3 keeps 3. With the trigger off the rule returns `undefined`,
    // which `fill` doesn't store, so the property is missing altogether.
    thresholdValue: (given, { record: { isTriggerIssue } }) => (isTriggerIssue ? given : undefined),
    toggle: ifLeftOut([]),
    negativeScoreToggle: or(false),
    categoryWeights: ifLeftOut<number | null>(null),
    issueFlag: unchanged<string>(),
    isIndependentIssue: ifLeftOut(false),
    subCategory: unchanged<string>(),
    subCategoryID: unchanged<string>(),
    useImageDetection: ifLeftOut(false),
    imageDetectionScore: unchanged(),
    imageDetectionResult: ifLeftOut(false),
    imageDetectionKeywords: ifLeftOut(''),
    imageDetectionScoresForPhotos: ifLeftOut([]),
    uom: ifLeftOut(''),
    uomOptions: ifLeftOut<string[]>([]),
  })
  implements FieldsOf<QuestionData, 'flag'> {}
