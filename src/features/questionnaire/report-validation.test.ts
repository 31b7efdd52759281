/*
 * Checks which messages the validation gives for single questions, for signature slots and for a
 * form that changes under the person's hands. Each case builds a real EntryForm, runs the
 * validators on it and compares what they return or what the form then holds. The texts come from
 * the real English translations, so a changed wording there makes cases fail here.
 */
import { EntryForm } from '@/audits/answering/entry-form';
import { type CachedReport } from '@/audits/reports/cached-report';
import { type Question } from '@/domain/question';
import { currentLL } from '@/i18n/i18n-context';

import { validateField, validateReport } from './report-validation';

// Jest lifts this call above the imports, so the factory fetches its modules itself with
// requireActual instead of using imported names.
jest.mock('@/i18n/i18n-context', () => {
  const { createAccessor } = jest.requireActual('@/i18n/accessor');
  const { default: english } = jest.requireActual('@/i18n/en');
  return { currentLL: () => createAccessor(english) };
});

/**
 * Both bounds belong to the range: 11 and 0 fail below, and an empty answer passes.
 */
const range = { type: 'range-flag', minRange: 1, maxRange: 10 } as const;
const comment = 'Please type in a comment';
const float = 'Answer must be a valid float number';
const outside = 'Answer must be within the range';
const noDate = 'Answer must be a valid date time format';

// Each row holds a question and the messages it must give, in the order in which the fields are
// checked. An absent answer and an empty string differ: a required binary question fails without
// an answer and passes with ''.
test.each<[Partial<Question>, string[]]>([
  [{ type: 'binary', answerRequired: true }, ['Answer is required']],
  [{ type: 'binary', answerRequired: true, answer: '' }, []],
  [{ type: 'binary' }, []],
  [{ type: 'open', answerRequired: true }, []],
  [{ type: 'number' }, [float]],
  [{ type: 'number', answer: '' }, []],
  [{ type: 'number', answer: '12.' }, [float]],
  [{ type: 'number', answer: '12.50' }, []],
  [{ type: 'number', answer: 'many' }, [float]],
  [{ type: 'number', answerRequired: true, answer: 'not-applicable' }, []],
  [{ ...range, answer: 11 }, [outside]],
  [{ ...range, answer: 0 }, [outside]],
  [{ ...range, answer: '' }, []],
  [{ ...range, answer: 'abc' }, [outside]],
  [{ ...range, answer: '1.' }, [float]],
  [{ ...range, answer: '1.50' }, []],
  [
    { type: 'range-flag', minRange: 0, answer: 0, rangeOptions: [{ rangeFrom: 0, rangeTo: 1, flag: 'red' }] },
    [comment],
  ],
  [{ type: 'date-time', answer: '31-12-2024 23:59' }, []],
  [{ type: 'date-time', answer: '2024-12-31' }, [noDate]],
  [{ type: 'date-time', answer: '' }, []],
  [{ type: 'binary', answer: 'red-flag' }, [comment]],
  [{ type: 'binary', answer: 'red-flag', comment: 'Broken' }, []],
  [{ type: 'binary', answer: 'green-flag' }, []],
])('%j', (question, messages) => {
  // The rows are only partial questions, hence the cast.
  const errors = validateReport(new EntryForm<CachedReport>({ questions: [question as Question] }));
  expect(Object.values(errors).map(({ message }) => message)).toEqual(messages);
});

test('each slot for a signature and a selfie needs its picture', () => {
  const slot = { name: '', position: '', isSigned: false };
  const form = new EntryForm<CachedReport>({
    questions: [],
    signatures: [
      { ...slot, path: 'a.png' },
      { ...slot, path: '' },
    ],
    selfieSignatures: [{ title: '', path: '' }],
  });
  const { validation } = currentLL().questionnaire;
  // The keys carry the position from 0, so the second signature is signatures[1]. The filled first
  // slot must leave no key at all.
  expect(validateReport(form)).toEqual({
    'signatures[1].path': { type: 'required', message: validation.signatureRequired() },
    'selfieSignatures[0].path': { type: 'required', message: validation.selfieSignatureRequired() },
  });
  // A report may have null in place of a list of slots, and no signatures at all.
  expect(validateReport(new EntryForm<CachedReport>({ questions: [], selfieSignatures: null }))).toEqual({});
});

test('an input changes its own error alone, and follow-up questions have none', () => {
  const wrong: Question = { type: 'number', answer: 'x' };
  // Leads to the wrong number below the first question. It is deeper than list, position and
  // field, which is what exempts it.
  const followUp = ['questions', 0, 'conditionalQuestion', 'conditions', 'x', 0, 'answer'];
  const form = new EntryForm<CachedReport>({
    questions: [{ ...wrong, isConditional: true, conditionalQuestion: { conditions: { x: [wrong] } } }, wrong],
  });
  // Puts errors on both questions first, so that the end can show that only the first one went.
  validateReport(form);
  form.setValue(['questions', 0, 'answer'], 1);
  validateField(form, ['questions', 0, 'answer']);
  validateField(form, followUp);
  expect(Object.keys(form.getErrors())).toEqual(['questions[1].answer']);
});
