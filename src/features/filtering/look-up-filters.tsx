/*
 * Offers the users, departments, questionnaires and categories of the server as choices in a
 * filter row. A filter calls the query hook of its own list and hands the result to the generic
 * component, with a function that turns one entry into an option. The row gets the query beside
 * the options, and its other props from the screen.
 */
import { type UseQueryResult } from '@tanstack/react-query';
import { type ComponentProps, useMemo } from 'react';

import { type Category, useAllCategoryQuery } from '@/services/look-ups/categories';
import { type Department, useAllDepartmentQuery } from '@/services/look-ups/departments';
import { type QuestionnaireIndex, useAllQuestionnaireQuery } from '@/services/look-ups/questionnaires';
import { useAllUsersQuery } from '@/services/look-ups/users';
import { type ServerUser } from '@/services/users/authed-user';
import { type MultiSelectorRow } from '@/ui/multi-selector';

import { FilterRow } from './filter-row';

// Each screen has its own words for them: users are auditors to a report, and assignees to an issue.
type Props = Omit<ComponentProps<typeof FilterRow>, 'options' | 'query'> & { searchPlaceHolder: string };

interface LookUpProps<Entry> extends Props {
  query: UseQueryResult<Entry[] | undefined>;
  /** Stays the same for the life of the app. */
  toOption: (entry: Entry) => MultiSelectorRow;
}

/** Chooses among the entries of a list that the server has. */
export function LookUpFilter<Entry>({ query, toOption, ...props }: LookUpProps<Entry>) {
  // Undefined until the list has come, while a list without entries gives []. A render for another
  // reason keeps the same array.
  const options = useMemo(() => query.data?.map(toOption), [query.data, toOption]);
  return <FilterRow {...props} query={query} options={options} />;
}

/**
 * These stand outside the components: made during a render they would be new each time, and the
 * options would be built again.
 */
const userOption = ({ userID, displayName }: ServerUser) => ({ id: userID, title: displayName });
const departmentOption = ({ departmentID, name }: Department) => ({ id: departmentID, title: name });
const questionnaireOption = ({ questionnaireIndexID, title }: QuestionnaireIndex) => ({
  id: questionnaireIndexID,
  title,
});
/**
 * The id is `value` here: { value: 'fire', label: 'Fire safety' } becomes { id: 'fire', title:
 * 'Fire safety' }.
 */
const categoryOption = ({ value, label }: Category) => ({ id: value, title: label });

export const UserFilter = (props: Props) => (
  <LookUpFilter {...props} query={useAllUsersQuery()} toOption={userOption} />
);
export const DepartmentFilter = (props: Props) => (
  <LookUpFilter {...props} query={useAllDepartmentQuery()} toOption={departmentOption} />
);
export const QuestionnaireFilter = (props: Props) => (
  <LookUpFilter {...props} query={useAllQuestionnaireQuery()} toOption={questionnaireOption} />
);
export const CategoryFilter = (props: Props) => (
  <LookUpFilter {...props} query={useAllCategoryQuery()} toOption={categoryOption} />
);
