/*
 * Turns the audit texts into published questionnaires of the sample organisation. Each text brings
 * its own id, title and questions, and the sample adds what they have in common, such as status
 * and dates. The large scenario gets one more, put together from the questions of two others.
 */
import { table } from '#store';
import { type Question } from '@/domain/question';
import { type Questionnaire } from '@/domain/questionnaire';

import { closingCheck } from './audits/closing-check';
import { coffeeQuality } from './audits/coffee-quality';
import { foodSafety } from './audits/food-safety';
import { incidentReport } from './audits/incident-report';
import { openingCheck } from './audits/opening-check';
import { section } from './audits/section';
import { storeStandards } from './audits/store-standards';
import { warehouseSafety } from './audits/warehouse-safety';
import { organizationID } from './organizations';
import { daysBefore, type Sampling } from './sampling';

export type QuestionnaireText = Pick<
  Questionnaire,
  'questionnaireIndexID' | 'title' | 'questions' | 'categoryAttributes'
>;

const texts: QuestionnaireText[] = [
  openingCheck,
  storeStandards,
  foodSafety,
  coffeeQuality,
  warehouseSafety,
  closingCheck,
  incidentReport,
];

/** Has 300 questions: those of the store standards, asked for aisle after aisle. */
const fullStoreAudit = (): QuestionnaireText => ({
  questionnaireIndexID: 'full-store-audit',
  title: 'Full Store Audit',
  questions: Array.from({ length: 20 }, (_, aisle) => {
    // 20 aisles of 15 questions make the 300, as long as the two lists have at least 15 together.
    const questions = [...storeStandards.questions, ...foodSafety.questions].slice(0, 15);
    // The old category and categoryID are taken off, so that a question does not carry its former
    // section into the aisle.
    return section(
      `Aisle ${aisle + 1}`,
      questions.map(({ category, categoryID, ...question }): Question => question),
    );
  }).flat(),
});

/** Every version of every questionnaire. Of those with the same `questionnaireIndexID`, the last one is in use. */
export const questionnaires = table<Questionnaire>({
  id: (questionnaire) => questionnaire.questionnaireID,
  // Each text has one version here, so its id is the index id with -1, for instance
  // warehouse-safety-1. A schedule for full-store-audit finds its questionnaire only in the large
  // scenario.
  sample: ({ now, scenario }: Sampling) =>
    [...texts, ...(scenario === 'large' ? [fullStoreAudit()] : [])].map((text) => ({
      ...text,
      questionnaireID: `${text.questionnaireIndexID}-1`,
      organizationID,
      status: 'published',
      type: 'audit',
      disabled: false,
      dateCreated: daysBefore(now, 200),
      dateUpdated: daysBefore(now, 40),
      modifiedBy: 'dewi',
      tags: {},
      autoAssignment: {},
    })),
});
