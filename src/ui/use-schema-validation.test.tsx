import { act, renderHook } from '@testing-library/react-native';
import { useForm } from 'react-hook-form';
import { z } from 'zod';

import { rule, useSchemaValidation } from './use-schema-validation';

const report = z
  .object({
    title: z.string().min(10).max(200),
    category: z.enum(['leave', 'tasks']),
    due: z.string().optional(),
    start: z.coerce.date().optional(),
    questions: z.array(z.object({ answer: z.string().refine((answer) => answer !== 'x', rule('known', 'Unknown')) })),
  })
  .refine(({ due }) => due !== 'never', { path: ['due'] })
  .refine(({ due }) => !due, { ...rule('isFree', 'Taken'), path: ['due'] });

const valid = { title: 'Broken shelf', category: 'tasks', questions: [{ answer: 'a' }] };

const validate = (values: object) =>
  renderHook(() => useSchemaValidation(report)).result.current(values as z.input<typeof report>);

test('every rule runs, and the last failure of a path is its error', async () => {
  const { values, errors } = await validate({
    title: 'Short',
    due: 'never',
    questions: [{ answer: 'a' }, { answer: 'x' }, {}],
  });
  expect(values).toEqual({});
  expect(errors).toMatchObject({
    title: { type: 'min' },
    category: { type: 'required' },
    due: { type: 'isFree', message: 'Taken' },
    'questions[1].answer': { type: 'known', message: 'Unknown' },
  });
  expect(Object.keys(errors)).toHaveLength(5);
  expect(await validate({ ...valid, title: 'a'.repeat(201) })).toMatchObject({ errors: { title: { type: 'max' } } });
});

test('valid values are converted, and keep what the schema does not name', async () => {
  const given = {
    ...valid,
    due: undefined,
    start: '2026-12-17T10:00:00.000Z',
    status: 'open',
    questions: [{ answer: 'a', comment: 'fine', photos: [{ path: 'a.jpg' }] }],
  };
  const { values, errors } = await validate(given);
  expect(errors).toEqual({});
  const { due: _due, ...withValue } = given;
  expect(values).toStrictEqual({ ...withValue, start: new Date(given.start) });
});

// The form library finds a flat error only by the name under which it stands.
const answerField = 'questions[0].answer' as 'questions.0.answer';

test('a form shows the error of a field in a list, and drops it once the field is right', async () => {
  const { result } = renderHook(() => {
    const form = useForm({
      defaultValues: { ...valid, category: 'tasks' as const, questions: [{ answer: 'x' }] },
      resolver: useSchemaValidation(report),
    });
    const field = form.register(answerField);
    return { ...form, field, errors: form.formState.errors };
  });
  const onValid = jest.fn();
  await act(() => result.current.handleSubmit(onValid)());
  expect(onValid).not.toHaveBeenCalled();
  expect(result.current.errors).toHaveProperty([answerField]);

  await act(async () => result.current.setValue(answerField, 'a', { shouldValidate: true }));
  expect(result.current.errors).toEqual({});
});
