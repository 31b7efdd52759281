import { useRef, useState } from 'react';
import { type KeyboardTypeOptions, TextInput, type TextInputProps } from 'react-native';

import { type Question } from '@/domain/question';
import { useI18nContext } from '@/i18n/i18n-context';
import { color } from '@/ui';

import { look } from './look';
import { NOT_APPLICABLE } from './not-applicable-option';
import { useEntered, useEnteredError, useQuestion } from './open-question';
import { TextArea } from './text-area';

interface Props {
  /** What it shows. */
  field: 'answer' | 'comment';
  label: string;
  placeholder: string;
  lines?: number;
  keyboardType?: KeyboardTypeOptions;
  /** The question isn't applicable. */
  isLocked: boolean;
  /** Gives what a typed text means. */
  read: (text: string) => Partial<Question>;
  onLeave?: () => void;
}

/** While a person types, the text is the field's own: no key draws it anew, and "1,000" stays though it means 1000. */
export function QuestionField({ field, read, ...props }: Props) {
  const { type } = useQuestion();
  const known = useRef<{ value: Question['answer']; version: number }>({ value: undefined, version: 0 });
  // Another value than the typed one comes from elsewhere, from "Clear" for instance, and takes the field's place.
  const version = useEntered((question) => {
    const value = question[field];
    if (value !== known.current.value) known.current = { value, version: known.current.version + 1 };
    return known.current.version;
  });
  const { value } = known.current;
  const enter = (text: string) => {
    const entered = read(text);
    known.current.value = entered[field];
    type(entered);
  };
  return (
    <Field
      key={version}
      {...props}
      text={value === NOT_APPLICABLE ? '' : String(value ?? '')}
      isWrong={useEnteredError(field) !== undefined}
      onType={enter}
    />
  );
}

type FieldProps = Omit<Props, 'field' | 'read'> & { text: string; isWrong: boolean; onType: (text: string) => void };

function Field({ text, label, placeholder, lines = 1, keyboardType, isLocked, isWrong, onType, onLeave }: FieldProps) {
  const { LL } = useI18nContext();
  const [isFocused, setIsFocused] = useState(false);
  // Phones write each change of `defaultValue` into the field, over what is being typed.
  const [firstText] = useState(text);
  const input: TextInputProps = {
    'aria-label': label,
    ...{ 'aria-invalid': isWrong },
    defaultValue: firstText,
    placeholder: isLocked ? LL.questionnaire.placeholder.notApplicable() : placeholder,
    placeholderTextColor: color.neutralGray500,
    keyboardType,
    editable: !isLocked,
    style: [look.field, isFocused && look.focused, isWrong && look.wrong, isLocked && look.locked],
    onChangeText: onType,
    onFocus: () => setIsFocused(true),
    onBlur: () => {
      setIsFocused(false);
      onLeave?.();
    },
  };
  return lines > 1 ? <TextArea lines={lines} {...input} /> : <TextInput {...input} />;
}
