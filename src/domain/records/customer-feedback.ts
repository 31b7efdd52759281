/*
 * Defines what customers and visitors are asked and what they send back: questionnaires, links,
 * reports, contact forms, summed-up trends and campaigns. The records are tables of fill rules,
 * and the questionnaire extends the general one. A campaign can be filled from such a
 * questionnaire, and that is the only conversion between the records here.
 */
import { type QuestionTypes } from '@/domain/question-types';

import { ifAbsent, or } from './fill-rules';
import { type Question } from './question';
import { Questionnaire } from './questionnaire';
import { extend, record } from './record';
import { dateOrNow, now, toDate } from './times';

/** What an organisation asks its own customers. */
export class CustomerFeedbackQuestionnaire extends extend(Questionnaire, {
  responses: ifAbsent(0),
  isEditable: ifAbsent(true),
  createdAt: dateOrNow,
  updatedAt: dateOrNow,
  createdBy: ifAbsent(''),
  mainDepartmentID: ifAbsent(''),
}) {}

/** Leads a customer to one questionnaire. */
export class CustomerFeedbackLink extends record({
  siteID: ifAbsent(''),
  questionnaireID: ifAbsent(''),
  organizationID: ifAbsent(''),
  shortLink: ifAbsent(''),
  redirectURL: ifAbsent(''),
  departmentID: ifAbsent(''),
}) {}

/** What a visitor leaves at a site. */
export class ContactTracingForm extends record({
  fullName: or(''),
  address: or(''),
  peopleInGroup: or(1),
  // A missing email becomes empty text first, since String would turn undefined into the word
  // 'undefined'. Lower case and trimming make one address compare equal however it was typed.
  email: (given) =>
    String(given || '')
      .toLowerCase()
      .trim(),
  phoneNumber: or(''),
  siteID: or(''),
  organizationID: or(''),
  createdDate: or(''),
  createdAt: or(now),
}) {}

/**
 * An answer without a date gets the current one.
 */
export class CustomerFeedbackOpenEndedAnswer extends record({
  text: or(''),
  date: dateOrNow,
}) {}

/** The answers to one question, summed up. */
export class CustomerFeedbackTrendQuestion extends record({
  text: or(''),
  type: or<QuestionTypes>('binary'),
  trends: or({}),
  openEnded: or<CustomerFeedbackOpenEndedAnswer[]>([]),
  topScoreLabel: or('Very Satisfied'),
  bottomScoreLabel: or('Not Satisified'),
}) {}

/**
 * Here responses and sites are numbers, while the answers themselves are summed up in each entry
 * of questions.
 */
export class CustomerFeedbackTrends extends record({
  organizationID: or(''),
  questionnaireID: or(''),
  questions: or<CustomerFeedbackTrendQuestion[]>([]),
  responses: or(0),
  sites: or(0),
}) {}

/** What one customer sent. */
export class CustomerFeedbackReport extends record({
  reportID: or(''),
  organizationID: or(''),
  siteID: or(''),
  departmentID: or(''),
  questionnaireID: or(''),
  submittedAt: or(now),
  submittedDate: or(''),
  startTime: or(now),
  endTime: or(now),
  respondentID: or(''),
  questions: or<Question[]>([]),
  ip: or(''),
  userAgent: or(''),
}) {}

/** How the customer's page looks. */
export class CustomerFeedbackOrganizationMeta extends record({
  organizationID: ifAbsent(''),
  logo: ifAbsent({ filename: '', url: '' }),
  color: ifAbsent({ background: '', button: '' }),
  flag: ifAbsent({ isCustomColor: false }),
}) {}

/**
 * A questionnaire in short: it has the number of questions instead of the questions.
 */
export class CustomerFeedbackCampaign extends record({
  title: or(''),
  questionnaireID: or(''),
  responses: or(0),
  disabled: or(false),
  updatedAt: or(now),
  createdAt: or(now),
  isEditable: ifAbsent(true),
  numberOfQuestions: or(0),
}) {
  /** Overwrites every field. A questionnaire without dates is from the beginning of the epoch. */
  constructFromCustomerFeedbackQuestionnaire(questionnaire: Partial<CustomerFeedbackQuestionnaire>): void {
    const { dateUpdated, dateCreated, questions } = questionnaire;
    // The order matters: the dates come after the spread, so those made from dateUpdated and
    // dateCreated replace any updatedAt and createdAt of the questionnaire.
    const values = {
      ...questionnaire,
      updatedAt: toDate(dateUpdated || 0),
      createdAt: toDate(dateCreated || 0),
      numberOfQuestions: questions?.length,
    };
    // Building a new campaign first puts the values through the fill rules. Assigning them
    // directly would keep this campaign's old value for any field that the questionnaire lacks.
    Object.assign(this, new CustomerFeedbackCampaign(values));
  }
}
