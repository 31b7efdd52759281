import { createContext, useCallback, useContext, useSyncExternalStore } from 'react';

import { type EntryForm, type FieldError, type FieldErrors, fieldKey, type FieldPath } from './entry-form';

const FormContext = createContext<EntryForm<object> | null>(null);

/** Everything below it works on this form. */
export const EntryFormProvider = FormContext.Provider;

export function useEntryForm<Entries extends object>(): EntryForm<Entries> {
  const form = useContext(FormContext);
  if (!form) throw new Error('This belongs inside an EntryFormProvider');
  return form as unknown as EntryForm<Entries>;
}

/** The value at the path, as it changes. It is the form's own object: never change it in place. */
export function useFieldValue<Value>(path: FieldPath): Value | undefined {
  const form = useEntryForm();
  const key = fieldKey(path);
  // eslint-disable-next-line react-hooks/exhaustive-deps -- the key stands for the path, which is a new list each time
  const follow = useCallback((notify: () => void) => form.follow(path, notify), [form, key]);
  return useSyncExternalStore(follow, () => form.getValue<Value>(path));
}

/** Each check of the whole form gives a new record. */
export function useFieldErrors(): FieldErrors {
  const { followErrors, getErrors } = useEntryForm();
  return useSyncExternalStore(followErrors, getErrors);
}

export function useFieldError(path: FieldPath): FieldError | undefined {
  const form = useEntryForm();
  return useSyncExternalStore(form.followErrors, () => form.getErrors()[fieldKey(path)]);
}
