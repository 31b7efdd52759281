import { type ComponentProps, useEffect, useRef, useState } from 'react';
import { useEvent } from 'tamagui';

import { InputField } from './input-field';

/** Every debounced field on the screen that may hold a text its owner hasn't heard yet. */
const fields = new Set<() => void>();

/**
 * Reports what is still being typed to the fields' owners, at once. A form's submit starts with it:
 *
 *     <Button onPress={() => { reportDebouncedInputs(); void handleSubmit(login)(); }}>
 */
export function reportDebouncedInputs() {
  fields.forEach((report) => report());
}

type Props = Omit<ComponentProps<typeof InputField>, 'value' | 'onChange' | 'onChangeText'> & {
  value: string;
  onChange: (text: string) => void;
  /** Milliseconds after the last keystroke. */
  debounce?: number;
};

/** Reports its text when typing pauses, and at once on return and when the field is left. */
export function DebouncedInput({ value, onChange, debounce = 500, onBlur, onSubmitEditing, ...props }: Props) {
  const [text, setText] = useState(value);
  // Refs, because the field may be left or submitted before the last keystroke is drawn.
  const latest = useRef(value);
  const known = useRef(value);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const report = useEvent(() => {
    timer.current = undefined;
    known.current = latest.current;
    onChange(latest.current);
  });
  const reportPending = useEvent(() => {
    if (timer.current) {
      clearTimeout(timer.current);
      report();
    }
  });
  const changeText = useEvent((next: string) => {
    latest.current = next;
    setText(next);
    clearTimeout(timer.current);
    timer.current = setTimeout(report, debounce);
  });

  useEffect(() => {
    changeText(latest.current);
    fields.add(reportPending);
    return () => {
      fields.delete(reportPending);
      clearTimeout(timer.current);
    };
  }, [changeText, reportPending]);

  useEffect(() => {
    // The owner's echo of a report may come after further keystrokes, which must stay.
    if (value !== known.current) {
      known.current = value;
      changeText(value);
    }
  }, [value, changeText]);

  return (
    <InputField
      {...props}
      value={text}
      onChangeText={changeText}
      onBlur={(event) => {
        reportPending();
        onBlur?.(event);
      }}
      onSubmitEditing={(event) => {
        reportPending();
        onSubmitEditing?.(event);
      }}
    />
  );
}
