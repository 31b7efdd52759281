/*
 * Holds the inputs for an issue's flag, department, assignee and priority, plus a read-only
 * department. Each input reads its value from the issue it is given and reports a change that
 * contains just its own field, so the caller decides whether to send it or keep it in a draft.
 * Flag, department and assignee share the sheet-based choice field, the last two with options from
 * look-up queries; priority is a row of buttons.
 */
import { useMemo } from 'react';

import { type Issue } from '@/domain/issue';
import { IssueFlagType, IssuePriorityTypeEnum } from '@/features/issues/data/issue-enums';
import { type IssueChange } from '@/features/issues/data/issue-usecase';
import { useI18nContext } from '@/i18n/i18n-context';
import { useOverAllDepartmentQuery } from '@/services/look-ups/departments';
import { useOverAllUsersQuery } from '@/services/look-ups/users';
import { color, Text, XStack } from '@/ui';
import { FlagVariant } from '@/ui/glyphs';
import { chosenState, Pressable } from '@/ui/pressable';

import { ChoiceField, type ChoiceFieldProps } from './choice-field';
import { Field, TextField } from './field';
import { PriorityBadge } from './priority-badge';

/** The fields that people change alike for one issue, for many, and for a new one. */
export interface IssueFieldProps extends Pick<ChoiceFieldProps, 'isRequired' | 'isDisabled' | 'isBusy'> {
  /**
   * Either the fields of a full issue or a partial change, so a draft with nothing filled in yet
   * works too.
   */
  issue: Pick<Issue, 'severity' | 'assignedDepartments' | 'assignedTo' | 'priorityV2'> | IssueChange;
  onChange: (change: IssueChange) => void;
}

/**
 * The cast in onChange holds because both option IDs are flag types.
 */
export function FlagField({ issue, onChange, ...props }: IssueFieldProps) {
  const { LL } = useI18nContext();
  const { filter, issueDetails } = LL.issue.issues;
  return (
    <ChoiceField
      {...props}
      label={issueDetails.flagTitle()}
      placeholder={issueDetails.selectFlag()}
      options={[
        {
          id: IssueFlagType.RED,
          title: filter.redFlag(),
          icon: <FlagVariant size={24} color={color.indicatorred} />,
        },
        {
          id: IssueFlagType.YELLOW,
          title: filter.yellowFlag(),
          icon: <FlagVariant size={24} color={color.indicatoryellow} />,
        },
      ]}
      value={issue.severity}
      onChange={({ id }) => onChange({ severity: id as IssueFlagType })}
    />
  );
}

/**
 * The issue carries a list of departments, but this field deals with one. It shows the first and
 * replaces the whole list: with ['a', 'b'] it shows a, and picking c reports ['c'].
 */
export function DepartmentField({ issue, onChange, ...props }: IssueFieldProps) {
  const { LL } = useI18nContext();
  const texts = LL.issue.issues.issueDetails;
  const query = useOverAllDepartmentQuery();
  // The memo keeps the same array until the data changes, rather than mapping all departments
  // again on each render.
  const options = useMemo(
    () => (query.data ?? []).map(({ departmentID, name }) => ({ id: departmentID, title: name })),
    [query.data],
  );
  return (
    <ChoiceField
      {...props}
      label={texts.assignedDept()}
      placeholder={texts.selectDept()}
      searchPlaceHolder={texts.searchDept()}
      query={query}
      options={options}
      value={issue.assignedDepartments?.[0]}
      onChange={({ id }) => onChange({ assignedDepartments: [String(id)] })}
    />
  );
}

/** A department that can only be read. Its name comes after the issue. */
export function DepartmentText({ label, departmentID }: { label: string; departmentID: string | undefined }) {
  const { data, isPending } = useOverAllDepartmentQuery();
  // A name that is found wins. Otherwise '…' appears only if there is an ID and the query is still
  // pending; no ID, or an ID the loaded list doesn't have, gives '-'.
  const name = data?.find((one) => one.departmentID === departmentID)?.name;
  return <TextField label={label}>{name || (departmentID && isPending ? '…' : '-')}</TextField>;
}

/**
 * Reports the name together with the key, so the caller's copy can show the new assignee without a
 * look-up.
 */
export function UserField({ issue, onChange, label, ...props }: IssueFieldProps & { label?: string }) {
  const { LL } = useI18nContext();
  const { filter, issueDetails } = LL.issue.issues;
  const query = useOverAllUsersQuery();
  const options = useMemo(
    () => (query.data ?? []).map(({ userID, displayName }) => ({ id: userID, title: displayName })),
    [query.data],
  );
  // An empty value such as null becomes undefined, so that key and name below are simply absent
  // and the placeholder shows.
  const assignee = issue.assignedTo || undefined;
  // The name stored in the issue stands in while the users load, and also for an assignee who
  // isn't among them.
  return (
    <ChoiceField
      {...props}
      label={label ?? filter.assignedUser()}
      placeholder={issueDetails.selectUser()}
      searchPlaceHolder={filter.assignedUserSearchPlaceholder()}
      query={query}
      options={options}
      value={assignee?.key}
      valueText={assignee?.name}
      onChange={({ id, title }) => onChange({ assignedTo: { key: String(id), name: title } })}
    />
  );
}

/**
 * The order here is the order of the buttons. The names are keys of the common translations, and
 * "as const" keeps them literal so that the look-up by name type-checks.
 */
const priorities = [
  { value: IssuePriorityTypeEnum.LOW, name: 'low', fill: color.secondary },
  { value: IssuePriorityTypeEnum.MEDIUM, name: 'medium', fill: color.secondary900 },
  { value: IssuePriorityTypeEnum.HIGH, name: 'high', fill: color.indicatorred },
] as const;

/**
 * Its three choices are always in view, so unlike the other inputs it needs no sheet and no
 * placeholder.
 */
export function PriorityField({ issue, onChange, isRequired, isDisabled }: IssueFieldProps) {
  const { LL } = useI18nContext();
  return (
    <Field label={LL.issue.issues.filter.priority()} isRequired={isRequired}>
      <XStack gap="$tw2">
        {priorities.map(({ value, name, fill }) => {
          // An issue without a priority compares against undefined, so no button is highlighted.
          const isChosen = value === issue.priorityV2?.key;
          // The press handler checks isDisabled itself and doesn't rely on the aria attribute.
          // Pressing the chosen priority reports it once more; it doesn't take the choice away.
          return (
            <Pressable
              key={value}
              f={1}
              gap="$tw1"
              mih={44}
              br="$tw2"
              bg={isChosen ? fill : '$neutralGray200'}
              aria-disabled={isDisabled}
              {...chosenState(isChosen)}
              onPress={() => !isDisabled && onChange({ priorityV2: { key: value } })}
            >
              <PriorityBadge priority={value} isQuiet={!isChosen} />
              <Text maxFontSizeMultiplier={1.2} bold={isChosen} color={isChosen ? '$shade0' : '$neutralGray600'}>
                {LL.common[name]()}
              </Text>
            </Pressable>
          );
        })}
      </XStack>
    </Field>
  );
}
