/*
 * Decides what is wrong with the entries of a report and hands the errors to the form, where the
 * inputs find them. The rules themselves are plain functions that take a question or a slot and
 * return an error or undefined. The exported validators differ in how much they look at: one field
 * after a change, one answered question with its open follow-ups when it is left, or the whole
 * report before it is sent. Units and files are checked only when a question is left, not in the
 * check of the whole report.
 */
import { type FieldError, fieldKey, type FieldPath, type FieldErrors } from '@/audits/answering/entry-form';
import { AnswerFlag, AnswerText } from '@/domain/answer-flag';
import { getConditionalQuestions } from '@/domain/conditional-questions';
import { checkDateFormat } from '@/domain/date-format';
import { hasAnswer } from '@/domain/has-answer';
import { hasEnoughFiles } from '@/domain/has-enough-files';
import { isFloat } from '@/domain/is-float';
import { type Question } from '@/domain/question';
import { getQuestionFlagColor } from '@/domain/question-flag';
import { checkIsAttachmentValid, hasUnit } from '@/domain/questionnaire-progress';
import { type Report } from '@/domain/report';
import { currentLL } from '@/i18n/i18n-context';

import { type ReportForm } from './report-form';

/**
 * A function and not a constant, so the translations are looked up at each use and not once when
 * the module loads.
 */
const texts = () => currentLL().questionnaire.validation;

/**
 * The order counts: "not applicable" passes for every type, then a required answer must be there,
 * and only then does the type decide about the form of the answer.
 */
function answerError(question: Question): FieldError | undefined {
  const { type, answer, answerRequired } = question;
  // Must come before the switch, where the text would fail as a number.
  if (answer === AnswerText.NOT_APPLICABLE) return undefined;
  // An empty string doesn't count as absent, so a required question whose answer is '' gets past
  // this check.
  const isAbsent = answer === undefined || answer === null;
  if (isAbsent && answerRequired && type !== 'open' && type !== 'checklist') {
    return { type: 'required', message: 'Answer is required' };
  }
  switch (type) {
    case 'number':
      // An optional number that was never answered fails here too, whereas '' passes.
      return isFloat(answer) ? undefined : { type: 'is-float', message: texts().mustBeValidFloatNumber() };
    case 'range-flag':
      // What is no number at all lies outside the range.
      if (answer === undefined || String(answer).endsWith('.')) {
        // Number('1.') is 1 and would pass as in range, so a number that ends in its point has to
        // be caught before the range is looked at.
        return { type: 'is-float', message: texts().mustBeValidFloatNumber() };
      }
      return isInRange(question) ? undefined : { type: 'is-in-range', message: texts().answerMustBeWithinRange() };
    case 'date-time':
      // An unanswered date passes. Only an explicit false from the format check counts as a
      // failure.
      return !hasAnswer(question) || checkDateFormat(String(answer)) !== false
        ? undefined
        : { type: 'is-date-time-format', message: texts().mustbeValidDateTime() };
    default:
      return undefined;
  }
}

/**
 * Bounds are inclusive, and a missing one is open on its side. With 1 to 10, the answer 10 passes
 * and 11 fails. A text such as 'abc' becomes NaN, for which both comparisons are false, so it lies
 * outside.
 */
function isInRange({ answer, minRange = -Infinity, maxRange = Infinity }: Question): boolean {
  // Number('') is 0, so without this an empty answer would be out of range wherever the minimum is
  // above 0.
  const isEmpty = !String(answer ?? '').trim();
  return isEmpty || (minRange <= Number(answer) && Number(answer) <= maxRange);
}

/** Any flag but a green one asks for a comment. */
export function isCommentMissing(question: Question): boolean {
  // A comment settles the matter whatever the flag, and an unanswered question has no flag to
  // explain yet.
  if (question.comment || !hasAnswer(question)) return false;
  const flag = getQuestionFlagColor(question);
  // An answer that gives no flag at all needs no comment either.
  return flag !== undefined && flag !== AnswerFlag.GREEN_FLAG;
}

const commentError = (question: Question): FieldError | undefined =>
  isCommentMissing(question) ? { type: 'isCommentRequired', message: texts().commentRequired() } : undefined;

/** A number without its unit is no answer. */
export const isUnitMissing = (question: Question): boolean =>
  question.type === 'number' &&
  hasAnswer(question) &&
  question.answer !== AnswerText.NOT_APPLICABLE &&
  !hasUnit(question);

/** Which files a question still asks for, in words. */
export function getMissingFilesText(question: Question): string {
  // Without this early return a question with all its files would still get the opening words,
  // with nothing after them.
  if (checkIsAttachmentValid(question)) return '';
  // Each kind that falls short adds its part and the others give false, which the filter drops. If
  // two photos and one document are asked for and both kinds fall short, the text names "2" photos
  // and "1" document, parted by a comma.
  const { photos, photoMinimum, videos, videoLimit, documents, documentMinimum } = question;
  const { attachment } = currentLL().questionnaire;
  const missing = [
    !hasEnoughFiles(photos, photoMinimum) && `${photoMinimum} ${attachment.photos()}`,
    // The question is complete only with as many videos as it allows.
    !hasEnoughFiles(videos, videoLimit) && `${videoLimit} ${attachment.videos()}`,
    !hasEnoughFiles(documents, documentMinimum) && `${documentMinimum} ${attachment.documents()}`,
  ].filter(Boolean);
  return `${attachment.attachAtLeast()} ${missing.join(', ')}.`;
}

/**
 * Takes the message as a function, so the text is fetched only when the path is empty.
 */
const pathError = ({ path }: { path: string }, message: () => string): FieldError | undefined =>
  path ? undefined : { type: 'required', message: message() };

/**
 * Finds the rule for a path and applies it, without changing the form. A path with no rule, or one
 * that points past the end of its list, gives undefined, just as a correct value does.
 */
function errorAt({ questions, signatures, selfieSignatures }: Report, path: FieldPath): FieldError | undefined {
  // For ['questions', 3, 'answer'] the list is 'questions', the position 3, the field 'answer',
  // and nothing is left over as deeper.
  const [list, position, field, ...deeper] = path;
  // Follow-up questions have no rules.
  if (typeof position !== 'number' || deeper.length > 0) return undefined;
  // The same position is looked up in all three lists, but the switch uses only the entry of the
  // list that the path names.
  const question = questions[position];
  const signature = signatures?.[position];
  const selfie = selfieSignatures?.[position];
  switch (`${list}.${field}`) {
    case 'questions.answer':
      return question && answerError(question);
    case 'questions.comment':
      return question && commentError(question);
    case 'signatures.path':
      return signature && pathError(signature, texts().signatureRequired);
    case 'selfieSignatures.path':
      return selfie && pathError(selfie, texts().selfieSignatureRequired);
    default:
      return undefined;
  }
}

/** For an input, after it has changed its value. No other field is looked at. */
export function validateField(form: ReportForm, path: FieldPath): FieldError | undefined {
  // The result is set even when it is undefined, since that is how an earlier error goes away once
  // the value is right.
  const error = errorAt(form.getValues(), path);
  form.setError(path, error);
  return error;
}

/** Unlike the check before a submission, it also asks follow-up questions for their comment. */
export function validateComment(form: ReportForm, path: FieldPath): FieldError | undefined {
  // The path here is that of the question itself. The error goes to its comment field, one step
  // deeper.
  const question = form.getValue<Question>(path);
  const error = question && commentError(question);
  form.setError([...path, 'comment'], error);
  return error;
}

function validateUnit(form: ReportForm, path: FieldPath): FieldError | undefined {
  // The path must lead to an existing question, because the result is used without a check.
  const isMissing = isUnitMissing(form.getValue<Question>(path)!);
  const error = isMissing ? { type: 'required', message: currentLL().common.selectUOM() } : undefined;
  form.setError([...path, 'uom'], error);
  return error;
}

/** The question shows by itself which files it asks for. */
function filesError(question: Question): FieldError | undefined {
  // Gives nothing for an unanswered question and for one with an empty text, both of which are
  // falsy.
  const message = hasAnswer(question) && getMissingFilesText(question);
  return message ? { type: 'required', message } : undefined;
}

/** For a question that is left: gives what is wrong with its answer, and lets the inputs show it. */
export function validateAnswered(form: ReportForm, position: number): FieldError | undefined {
  // Collects the question's own path and those of its open follow-ups. For position 2 answered
  // 'yes', the first follow-up is at ['questions', 2, 'conditionalQuestion', 'conditions', 'yes',
  // 0]. The places must match the order of getConditionalQuestions, or errors would land on the
  // wrong input. All checks run before the first error is picked, so every input gets its own. The
  // one returned is the first in the order answer, units, comments, files.
  const path = ['questions', position];
  const question = form.getValue<Question>(path)!;
  // An unanswered question may be left freely, and errors already in the form stay as they are.
  if (!hasAnswer(question)) return undefined;
  const followUps = [...path, 'conditionalQuestion', 'conditions', String(question.answer)];
  const paths = [path, ...getConditionalQuestions(question).map((_, place) => [...followUps, place])];
  return [
    validateField(form, [...path, 'answer']),
    ...paths.map((each) => validateUnit(form, each)),
    ...paths.map((each) => validateComment(form, each)),
    ...paths.map((each) => filesError(form.getValue<Question>(each)!)),
  ].find(Boolean);
}

/** Before a report is sent. Gives what is wrong, and lets the inputs show it. */
export function validateReport(form: ReportForm): FieldErrors {
  // The order of the fields becomes the order of the errors: each question's answer and then its
  // comment, after them signatures and selfies. Texts that are put together from the result follow
  // it.
  const report = form.getValues();
  const fields: FieldPath[] = [
    ...report.questions.flatMap((_, position) => [
      ['questions', position, 'answer'],
      ['questions', position, 'comment'],
    ]),
    ...(report.signatures ?? []).map((_, position) => ['signatures', position, 'path']),
    ...(report.selfieSignatures ?? []).map((_, position) => ['selfieSignatures', position, 'path']),
  ];
  // flatMap takes away one level of arrays, so a failure is wrapped twice to stay a pair of key
  // and error, and a correct field vanishes as an empty array.
  const failures = fields.flatMap((path) => {
    const error = errorAt(report, path);
    return error ? [[fieldKey(path), error] as const] : [];
  });
  const errors = Object.fromEntries(failures);
  form.setErrors(errors);
  return errors;
}
