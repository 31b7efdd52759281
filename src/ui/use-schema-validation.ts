import { useCallback } from 'react';
import { type FieldErrors, type FieldValues, type ResolverResult } from 'react-hook-form';
import { type z } from 'zod';

type Issue = z.core.$ZodIssue;

/**
 * The options of a rule with a name of its own: `z.string().refine(isLater, rule('dateBeforeNow', message))`.
 * It runs whatever else has failed, so its check must bear missing values.
 */
export function rule(name: string, message?: string) {
  return { params: { rule: name }, error: message, when: () => true };
}

/** "questions[3].answer" */
function pathOf({ path }: Issue) {
  return path.reduce<string>(
    (text, key) => (typeof key === 'number' ? `${text}[${key}]` : text ? `${text}.${String(key)}` : String(key)),
    '',
  );
}

function typeOf(issue: Issue) {
  if (issue.code === 'custom') {
    return String(issue.params?.rule ?? 'validation');
  }
  if (issue.input === undefined || issue.input === null) {
    return 'required';
  }
  return { too_small: 'min', too_big: 'max' }[issue.code as string] ?? issue.code;
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;

/** The validated values with the fields that the schema doesn't name, and without those that have no value. */
function withUnnamed(given: unknown, validated: unknown): unknown {
  if (Array.isArray(given) && Array.isArray(validated)) {
    return validated.map((item, place) => withUnnamed(given[place], item));
  }
  if (!isRecord(given) || !isRecord(validated)) {
    return validated;
  }
  const named = Object.entries(validated).map(([key, value]) => [key, withUnnamed(given[key], value)]);
  const merged = { ...given, ...Object.fromEntries(named) };
  return Object.fromEntries(Object.entries(merged).filter(([, value]) => value !== undefined));
}

/**
 * Makes a schema the resolver of a form. Every rule runs. The errors are one flat record from the field's path, such as
 * "questions[3].answer", to its last failure: `type` is the name of the rule, "validation" if it has none. Fields in
 * lists must be registered under that same name, or the form doesn't find their errors.
 */
export function useSchemaValidation<Output, Values extends FieldValues>(schema: z.ZodType<Output, Values>) {
  return useCallback(
    async (values: Values): Promise<ResolverResult<Values, Output>> => {
      const result = await schema.safeParseAsync(values, { reportInput: true });
      if (result.success) {
        return { values: withUnnamed(values, result.data) as Output, errors: {} };
      }
      const errors = result.error.issues.map((issue) => [
        pathOf(issue),
        { type: typeOf(issue), message: issue.message },
      ]);
      return { values: {}, errors: Object.fromEntries(errors) as FieldErrors<Values> };
    },
    [schema],
  );
}
