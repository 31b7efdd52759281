/*
 * Describes the form of an operational issue to NewIssueScreen and triggers the NPS controller
 * once an issue has been created. The fields find their values by name through the form's context.
 * The values need no completing, so they are passed on as they are. Category, site and the
 * reporter's department take their options from look-ups; each has a component of its own that
 * turns rows into options and gives the form nothing but the chosen id.
 */
import { useMemo } from 'react';

import { NpsGoogleTagManagerSource } from '@/domain/nps';
import { ChoiceField } from '@/features/issues/fields/choice-field';
import { DepartmentField, FlagField } from '@/features/issues/fields/issue-fields';
import { useI18nContext } from '@/i18n/i18n-context';
import { useAllCategoryQuery } from '@/services/look-ups/categories';
import { useOverAllDepartmentQuery } from '@/services/look-ups/departments';
import { useAllSiteQuery } from '@/services/look-ups/sites';
import { npsController } from '@/services/nps-controller';

import { emptyOperationalIssue, operationalIssueSchema } from './new-issue';
import {
  AssigneeField,
  DescriptionField,
  DueDateField,
  OperationalField,
  SummaryField,
  UrgencyField,
} from './new-issue-field';
import { NewIssueScreen } from './new-issue-screen';

/**
 * Drops the promise, so nobody waits for the trigger or gets its result.
 */
const askHowItWent = () => void npsController.trigger(NpsGoogleTagManagerSource.NEW_ISSUE);

/** Reports what somebody found at a site outside an audit. */
export function IssueCreate() {
  const { issueActivity, newIssue } = useI18nContext().LL.issue.issues;
  // A hook, although it is called on a controller object: it has to stay at the top level and run
  // on each render.
  npsController.useTriggerWithEffect();
  return (
    <NewIssueScreen
      title={newIssue.addNewIssue()}
      draft="operational-issue"
      schema={operationalIssueSchema}
      empty={emptyOperationalIssue}
      complete={(values) => values}
      onCreated={askHowItWent}
    >
      <SummaryField label={newIssue.questionTxt()} placeholder={newIssue.questionPlaceholder()} />
      <CategoryField />
      <SiteField />
      <UrgencyField isRequired />
      <DueDateField />
      <OperationalField name="assignedDepartments">
        {({ value, onChange }) => (
          <DepartmentField
            isRequired
            issue={{ assignedDepartments: value }}
            onChange={({ assignedDepartments }) => onChange(assignedDepartments!)}
          />
        )}
      </OperationalField>
      <ReporterDepartmentField />
      <OperationalField name="severity">
        {({ value, onChange }) => (
          <FlagField
            isRequired
            issue={{ severity: value }}
            onChange={({ severity }) => onChange(severity as typeof value)}
          />
        )}
      </OperationalField>
      <AssigneeField isRequired />
      <DescriptionField label={newIssue.comment()} placeholder={issueActivity.addAComment()} />
    </NewIssueScreen>
  );
}

/**
 * Of a category's value and label the form keeps the value; the label is only shown.
 */
function CategoryField() {
  const { issueDetails, newIssue } = useI18nContext().LL.issue.issues;
  // Goes to the field along with the options, since an empty list alone can't tell loading from
  // having no categories.
  const query = useAllCategoryQuery();
  // Keeps the same array until the data changes, so typing in another field doesn't build the
  // options again.
  const options = useMemo(
    () => (query.data ?? []).map(({ value, label }) => ({ id: value, title: label })),
    [query.data],
  );
  return (
    <OperationalField name="category">
      {({ value, onChange }) => (
        <ChoiceField
          isRequired
          label={issueDetails.category()}
          placeholder={newIssue.categorySelect()}
          searchPlaceHolder={newIssue.categorySearch()}
          query={query}
          options={options}
          value={value}
          onChange={({ id }) => onChange(String(id))}
        />
      )}
    </OperationalField>
  );
}

/**
 * The form keeps the siteID as a string, while name and address are only there to choose by.
 */
function SiteField() {
  const { issueDetails, newIssue } = useI18nContext().LL.issue.issues;
  const query = useAllSiteQuery();
  // The address goes along as the description, which tells sites of the same name apart.
  const options = useMemo(
    () => (query.data ?? []).map(({ siteID, name, address }) => ({ id: siteID, title: name, description: address })),
    [query.data],
  );
  return (
    <OperationalField name="siteID">
      {({ value, onChange }) => (
        <ChoiceField
          isRequired
          label={issueDetails.site()}
          placeholder={newIssue.selectSite()}
          searchPlaceHolder={newIssue.searchSite()}
          query={query}
          options={options}
          value={value}
          onChange={({ id }) => onChange(String(id))}
        />
      )}
    </OperationalField>
  );
}

/**
 * Fills department, a single id. It is separate from assignedDepartments, which DepartmentField
 * fills above, so changing one leaves the other alone.
 */
function ReporterDepartmentField() {
  const { filter, newIssue } = useI18nContext().LL.issue.issues;
  const query = useOverAllDepartmentQuery();
  // Empty until the departments have loaded; a value that is already in the form stays untouched
  // meanwhile.
  const options = useMemo(
    () => (query.data ?? []).map(({ departmentID, name }) => ({ id: departmentID, title: name })),
    [query.data],
  );
  return (
    <OperationalField name="department">
      {({ value, onChange }) => (
        <ChoiceField
          isRequired
          label={filter.reporterDept()}
          placeholder={newIssue.reporterDeptSelect()}
          searchPlaceHolder={filter.reporterDeptSearchPlaceholder()}
          query={query}
          options={options}
          value={value}
          onChange={({ id }) => onChange(String(id))}
        />
      )}
    </OperationalField>
  );
}
