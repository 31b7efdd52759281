/*
 * Describes the form of a generic issue to NewIssueScreen, which gets the schema, the empty values
 * and the function that completes them. The fields inside find their values by name through the
 * form's context, so none of them is wired up here by hand. The start date names endDate as a
 * field to check again, because a new start can make an end that was fine wrong, or the other way
 * round.
 */
import { dayjs } from '@/domain/dates';
import { IssueTypeEnum } from '@/features/issues/data/issue-enums';
import { ChoiceField } from '@/features/issues/fields/choice-field';
import { DateTimeField } from '@/features/issues/fields/date-time-field';
import { useI18nContext } from '@/i18n/i18n-context';
import { DefaultTimeType } from '@/ui/date-time-sheet';

import { emptyGenericIssue, genericCategories, type GenericIssue, genericIssueSchema, getEndDate } from './new-issue';
import {
  AssigneeField,
  DescriptionField,
  DueDateField,
  GenericField,
  SummaryField,
  UrgencyField,
} from './new-issue-field';
import { NewIssueScreen } from './new-issue-screen';

/**
 * No field asks for the type, so it is set here. endDate has to come after the spread: what
 * getEndDate makes of the two dates replaces the entered one.
 */
const complete = (values: GenericIssue) => ({
  ...values,
  type: IssueTypeEnum.GENERIC,
  endDate: getEndDate(values.startDate, values.endDate),
});

/** Reports what belongs to no site and no audit: an expense, a leave, a task. */
export function GenericIssueCreate() {
  const { filter, issueDetails, newIssue } = useI18nContext().LL.issue.issues;
  // The lower bound of both the start and the end date, worked out anew on each render. On 15 May
  // it is 15 April at the same time of day; dayjs takes the last day of a shorter month, so 31 May
  // gives 30 April.
  const oneMonthAgo = dayjs().subtract(1, 'month').toDate();
  return (
    <NewIssueScreen
      title={newIssue.addNewGenericIssue()}
      draft="generic-issue"
      schema={genericIssueSchema}
      empty={emptyGenericIssue}
      complete={complete}
    >
      <SummaryField label={newIssue.summary()} placeholder={newIssue.summaryPlaceholder()} />
      <DescriptionField label={newIssue.description()} placeholder={newIssue.descriptionPlaceholder()} />
      <GenericField name="category">
        {({ value, onChange }) => (
          <ChoiceField
            isRequired
            label={issueDetails.category()}
            placeholder={newIssue.categorySelect()}
            options={genericCategories.map((id) => ({ id, title: filter[id]() }))}
            value={value}
            onChange={({ id }) => onChange(String(id))}
          />
        )}
      </GenericField>
      <AssigneeField label={filter.assignedTo()} />
      <GenericField name="startDate" checks="endDate">
        {({ value, onChange }) => (
          <DateTimeField
            label={newIssue.startDate()}
            placeholder={issueDetails.selectStartDate()}
            value={value}
            enableAfter={oneMonthAgo}
            defaultTimeType={DefaultTimeType.NOW}
            onChange={onChange}
            onClear={() => onChange(undefined)}
          />
        )}
      </GenericField>
      <GenericField name="endDate">
        {({ value, onChange }) => (
          <DateTimeField
            label={newIssue.endDate()}
            placeholder={issueDetails.selectEndDate()}
            value={value}
            enableAfter={oneMonthAgo}
            defaultTimeType={DefaultTimeType.END}
            onChange={onChange}
            onClear={() => onChange(undefined)}
          />
        )}
      </GenericField>
      <DueDateField />
      <UrgencyField />
    </NewIssueScreen>
  );
}
