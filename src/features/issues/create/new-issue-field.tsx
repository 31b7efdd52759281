/*
 * Ties the inputs of a new issue to the react-hook-form form around them, so they only work below
 * a form provider. NewIssueField does the work for all: it binds a name, hands value and setter to
 * a render function and shows the text of a broken rule underneath. It goes out under one type for
 * each kind of issue, which lets only that kind's names and values through. The fields further
 * down use a third type, with what both kinds share, and so fit into either form.
 */
import { createContext, type ReactNode, useContext } from 'react';
import { Controller, type FieldPath, type FieldPathValue, type FieldValues, useFormContext } from 'react-hook-form';

import { dayjs } from '@/domain/dates';
import { DateTimeField } from '@/features/issues/fields/date-time-field';
import { Field } from '@/features/issues/fields/field';
import { PriorityField, UserField } from '@/features/issues/fields/issue-fields';
import { useI18nContext } from '@/i18n/i18n-context';
import { Input, Text, TextArea, YStack } from '@/ui';
import { DefaultTimeType } from '@/ui/date-time-sheet';

import { type GenericIssue, type OperationalIssue } from './new-issue';

/** Brings what lies so far down the form into sight. */
export const ScrollContext = createContext<(y: number) => void>(() => undefined);

/**
 * The name settles the type of the value, so the render function gets and returns exactly what
 * that field holds.
 */
interface Props<Values extends FieldValues, Name extends FieldPath<Values>> {
  name: Name;
  /** A field whose rules also look at this one. */
  checks?: FieldPath<Values>;
  children: (field: {
    value: FieldPathValue<Values, Name>;
    onChange: (value: FieldPathValue<Values, Name>) => void;
    /**
     * For inputs that mark themselves. The text below appears whether or not this is used.
     */
    hasProblem: boolean;
  }) => ReactNode;
}

/** One value of a new issue, with what is wrong with it below. */
function NewIssueField({ name, checks, children }: Props<FieldValues, string>) {
  const { control } = useFormContext();
  // The ref gets an object whose focus scrolls here. Its position is renewed with each layout, so
  // it stays right when an error text above pushes the field down. It is measured from the parent,
  // so the field has to sit directly in the content that scrolls.
  const scrollTo = useContext(ScrollContext);
  const getProblem = useProblemText(name);
  return (
    <Controller
      control={control}
      name={name}
      rules={{ deps: checks }}
      render={({ field: { value, onChange, ref }, fieldState: { error } }) => (
        <YStack
          gap="$tw1"
          // The form "focuses" the first field that isn't right when somebody wants to send it.
          onLayout={({ nativeEvent: { layout } }) => ref({ focus: () => scrollTo(layout.y) })}
        >
          {children({ value, onChange, hasProblem: Boolean(error) })}
          {error && (
            <Text caption red role="alert">
              {getProblem(String(error.type))}
            </Text>
          )}
        </YStack>
      )}
    />
  );
}

/**
 * Names that exist in both kinds of issue, with the types of the generic one.
 */
type CommonValues = Pick<GenericIssue, keyof GenericIssue & keyof OperationalIssue>;

/**
 * The casts below change types only; at run time all three are the same component.
 */
type FieldOf<Values extends FieldValues> = <Name extends FieldPath<Values>>(props: Props<Values, Name>) => ReactNode;
export const OperationalField = NewIssueField as FieldOf<OperationalIssue>;
export const GenericField = NewIssueField as FieldOf<GenericIssue>;
/**
 * A name that is dropped from either kind of issue no longer compiles here.
 */
const CommonField = NewIssueField as FieldOf<CommonValues>;

/**
 * Returns a function because the translations come from a hook, which has to run on each render,
 * while the broken rule is known only inside the Controller's render.
 */
function useProblemText(name: string): (rule: string) => string {
  const { issue, schedule } = useI18nContext().LL;
  const texts = issue.issues.newIssue;
  return (rule) => {
    // Anything but max means too short here, an empty summary included.
    if (name === 'questionText') return rule === 'max' ? texts.questionText.max() : texts.questionText.min();
    if (rule === 'dateBeforeNow' || rule === 'dateBeforeOneMonth' || rule === 'endDateBeforeStartDate') {
      return texts[rule]();
    }
    // The text for any other rule. A new rule with a text of its own has to be named above, or it
    // reads as a missing value.
    return schedule.schedule.teamAudit.required();
  };
}

/** The look of the buttons that hold the other values. */
const look = { mih: 44, px: '$tw2', br: '$tw2', boc: '$neutralGray200' } as const;

interface TextProps {
  label: string;
  placeholder: string;
}

/** What the issue is, in a line. */
export const SummaryField = ({ label, placeholder }: TextProps) => (
  <CommonField name="questionText">
    {({ value, onChange, hasProblem }) => (
      <Field label={label} isRequired>
        <Input
          {...look}
          aria-label={label}
          placeholder={placeholder}
          maxLength={200}
          value={value}
          onChangeText={onChange}
          error={hasProblem}
        />
      </Field>
    )}
  </CommonField>
);

/**
 * Not marked as required and without an error look of its own, though NewIssueField would still
 * show a problem below it.
 */
export const DescriptionField = ({ label, placeholder }: TextProps) => (
  <CommonField name="comment">
    {({ value, onChange }) => (
      <Field label={label}>
        <TextArea
          {...look}
          aria-label={label}
          placeholder={placeholder}
          mih={96}
          maxLength={255}
          value={value}
          onChangeText={onChange}
        />
      </Field>
    )}
  </CommonField>
);

/**
 * The form keeps only the person's key, while UserField wants an object: 'u1' goes in as { key:
 * 'u1', name: '' }. Clearing stores an empty string, which goes back in as undefined.
 */
export const AssigneeField = (props: { label?: string; isRequired?: boolean }) => (
  <CommonField name="assignedTo">
    {({ value, onChange }) => (
      <UserField
        {...props}
        issue={{ assignedTo: value ? { key: value, name: '' } : undefined }}
        onChange={({ assignedTo }) => onChange(assignedTo ? assignedTo.key : '')}
      />
    )}
  </CommonField>
);

/**
 * The bound lies a day back, so on 5 May at 10:00 it is 4 May at 10:00 and all of today stays
 * within it. Clearing stores undefined.
 */
export function DueDateField() {
  const { issueDetails, newIssue } = useI18nContext().LL.issue.issues;
  return (
    <CommonField name="dueDate">
      {({ value, onChange }) => (
        <DateTimeField
          label={newIssue.dueDate()}
          placeholder={issueDetails.selectDueDate()}
          value={value}
          enableAfter={dayjs().subtract(1, 'day').toDate()}
          defaultTimeType={DefaultTimeType.END}
          onChange={onChange}
          onClear={() => onChange(undefined)}
        />
      )}
    </CommonField>
  );
}

/**
 * The form keeps the bare key, so 'p0' is wrapped as { key: 'p0' } on the way in and unwrapped on
 * the way out. This relies on PriorityField handing over a priority with each change.
 */
export const UrgencyField = ({ isRequired }: { isRequired?: boolean }) => (
  <CommonField name="priorityV2">
    {({ value, onChange }) => (
      <PriorityField
        isRequired={isRequired}
        issue={{ priorityV2: { key: value } }}
        onChange={({ priorityV2 }) => onChange(priorityV2!.key as typeof value)}
      />
    )}
  </CommonField>
);
