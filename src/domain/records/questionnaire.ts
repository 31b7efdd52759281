/*
 * Describes questionnaires, the index that ties their versions together, and the forms in which
 * both are stored. The stored forms are derived from the field lists of the main records with
 * `without` and a few replacements, so a field added to `Questionnaire` or `QuestionnaireIndex`
 * reaches them too unless it is left out by name. Questions are taken over as they come; the type
 * arguments of the rules convert nothing at run time.
 */
import { type CategoryAttributes, type Questionnaire as QuestionnaireData } from '@/domain/questionnaire';
import { type ValueOf } from '@/domain/value-of';

import { always, from, ifAbsent, or, unchanged } from './fill-rules';
import { type Question } from './question';
import { extend, type FieldsOf, record, without } from './record';
import { dateText } from './times';

/**
 * The object gives the values at run time and the type of the same name gives their type, so one
 * name serves for both.
 */
export const AutoAssignmentDetailTypeEnum = {
  SPECIFIC_USER: 'specific_user',
  SCHEDULE_DEPT: 'schedule_dept',
  SPECIFIC_DEPT_USER_SITE: 'specific_dept_user_site',
} as const;
export type AutoAssignmentDetailTypeEnum = ValueOf<typeof AutoAssignmentDetailTypeEnum>;

/** Whom an assignment by department and site names. */
export const AutoAssignDeptUserSiteTypeEnum = {
  ISSUE_OWNER: 'issue_owner',
  ESCALATED_USER: 'escalated_user',
} as const;
export type AutoAssignDeptUserSiteTypeEnum = ValueOf<typeof AutoAssignDeptUserSiteTypeEnum>;

/**
 * `fields` of this class is also the starting point of the stored forms below, so removing or
 * renaming a field here changes them as well.
 */
export class Questionnaire
  extends record({
    questionnaireID: or(''),
    organizationID: or(''),
    title: or(''),
    questions: or<Question[]>([]),
    status: or('draft'),
    dateCreated: dateText,
    dateUpdated: dateText,
    disabled: ifAbsent(false),
    type: or('default'),
    questionnaireIndexID: or(''),
    modifiedBy: or(''),
    tags: or(null),
    autoAssignment: or({}),
    autoAssignmentV2: unchanged(),
    hasQvr: or(false),
    passingCriteria: unchanged(),
    passingValue: unchanged(),
    passingType: unchanged(),
    deductionToggle: or(false),
    maxScore: or(100),
    isIndependentIssue: ifAbsent(false),
    categoryAttributes: or<CategoryAttributes[]>([]),
  })
  implements FieldsOf<QuestionnaireData> {}

/**
 * The later keys replace those of the spread. A source with `disabled: true` and
 * `questionnaireIndexID: 'q1'` is stored with `disabled: false` and `questionnaireIndex: 'q1'`.
 * The other names that are left out don't reach the stored record, even if the source has them.
 */
const storedFields = {
  ...without(Questionnaire.fields, 'questionnaireID', 'organizationID', 'questionnaireIndexID', 'hasQvr'),
  disabled: always(false),
  questionnaireIndex: from('questionnaireIndexID', or('')),
};

/**
 * Shares its field list with `QuestionnaireMongo`, so a change to `storedFields` affects both.
 * They are still separate classes, and neither is an instance of the other.
 */
export class Questionnaire_Firebase extends record(storedFields) {}

export class QuestionnaireMongo extends record(storedFields) {}

/** What the versions of one questionnaire have in common. */
export class QuestionnaireIndex extends record({
  disabled: or(false),
  /** The current version. */
  latest: or(''),
  organizationID: or(''),
  questionnaireIndexID: or(''),
  title: or(''),
  versions: or([]),
}) {}

/**
 * Both IDs are dropped even when the source brings them, so the caller has to keep them elsewhere.
 */
export class QuestionnaireIndex_Firebase extends record({
  ...without(QuestionnaireIndex.fields, 'organizationID', 'questionnaireIndexID'),
  tags: or(null),
}) {}

/**
 * The constructor of the index fills its fields first, then these two are added. An instance is
 * therefore also a `QuestionnaireIndex`.
 */
export class PopulatedQuestionnaireIndex extends extend(QuestionnaireIndex, {
  questionCount: or(0),
  populated: unchanged(),
}) {}

/**
 * Reduces a whole questionnaire to its title and questions when given as the source; the rest is
 * dropped.
 */
export class QuestionnaireTemplate extends record({
  title: or(''),
  questions: or<Question[]>([]),
}) {}
