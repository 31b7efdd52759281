/*
 * Draws the screen on which the issue list is filtered and sorted. One controller holds the draft;
 * both groups of rows read it and report each change through changeFilter, while the buttons of
 * the screen apply, reset or save it as a whole. A change in a row doesn't touch the list until
 * the draft is applied. Rows bound to a list parameter share one helper; the dates and the
 * sorting, which are single values, are passed on by hand.
 */
import ArrowDown from 'lucide-react-native/icons/arrow-down';
import ArrowUp from 'lucide-react-native/icons/arrow-up';

import { IssueStatusEnum, SecondaryIssueStatusEnum } from '@/domain/issue-status';
import { DateFilterRow } from '@/features/filtering/date-filter-row';
import { FilterRow } from '@/features/filtering/filter-row';
import { FilterScreen, FilterSection } from '@/features/filtering/filter-screen';
import { DepartmentFilter, LookUpFilter, QuestionnaireFilter, UserFilter } from '@/features/filtering/look-up-filters';
import { SiteFilter } from '@/features/filtering/site-filter';
import { SortChoices } from '@/features/filtering/sort-choices';
import { IssueApprovalStatus } from '@/features/issues/data/issue-approval';
import { IssueFlagType, IssuePriorityTypeEnum, IssueTypeEnum } from '@/features/issues/data/issue-enums';
import { type IssueParams } from '@/features/issues/data/issue-params';
import { useI18nContext } from '@/i18n/i18n-context';
import { type FeedbackCampaign, useAllCustomFeedbackQuery } from '@/services/look-ups/feedback-campaigns';
import { Separator } from '@/ui';

import { type FilterController, useFilterController } from './filter-controller';
import { SaveFilterAlertDialog } from './save-filter-dialog';

/**
 * These values also pick the texts of the approval row, so a status added there needs a text of
 * the same key in issueReview.
 */
const { APPROVED, PENDING, REJECTED } = IssueApprovalStatus;

/**
 * What a group of rows may do: read the draft and change it. Applying and saving stay with the
 * screen.
 */
type Props = Pick<FilterController, 'filter' | 'changeFilter'>;

export function IssueFilterOptionScreen() {
  // What is left in filter after the others are taken out is an object with filter and
  // changeFilter, not the draft itself. Spread into a group, it gives exactly its Props; a new
  // member of the controller would go along too unless it is taken out here.
  const { updateFilter, resetFilter, saveFilter, isSaving, ...filter } = useFilterController();
  return (
    <FilterScreen
      backID="issue-filter-back-btn"
      onReset={resetFilter}
      onApply={updateFilter}
      action={<SaveFilterAlertDialog onSuccess={saveFilter} isLoading={isSaving} />}
    >
      <FilterGroups {...filter} />
      <FilterBySort {...filter} />
    </FilterScreen>
  );
}

/**
 * The row stores these ids in qCFQuestionnaireID, so a campaign is known there by its
 * questionnaire's ID. Outside the component, the function stays the same one between renders.
 */
const campaignOption = ({ questionnaireID, title }: FeedbackCampaign) => ({ id: questionnaireID, title });

/**
 * The value that bind gives a row is an array in each case: a missing parameter becomes
 * [[]].flat(), which is [], a single 'open' becomes ['open'], and ['open', 'blocked'] stays as it
 * is.
 */
function FilterGroups({ filter, changeFilter }: Props) {
  const { LL } = useI18nContext();
  const texts = LL.issue.issues.filter;
  const { generic, operational } = LL.issue.issues.issueCard;
  /** Binds a row to the list of this name. */
  const bind = (name: keyof IssueParams & `q${string}`) => ({
    value: [filter[name] ?? []].flat(),
    // Replaces the whole list of this name and leaves the other parameters to the merge in
    // changeFilter. An empty choice is stored as [], not removed.
    onChange: (value: string[]) => changeFilter({ [name]: value }),
  });

  // useAllCustomFeedbackQuery is a hook called within this JSX, so no early return may come before
  // it and its row can't be made conditional. In the date row, a date that is null becomes
  // undefined; its key is still passed, so the merge overwrites the old day instead of keeping it.
  return (
    <FilterSection title={LL.common.filterBy()}>
      <FilterRow
        label={texts.flag()}
        subtitle={texts.flagSubtitle()}
        showSelectAll
        options={[
          { id: IssueFlagType.RED, title: texts.redFlag() },
          { id: IssueFlagType.YELLOW, title: texts.yellowFlag() },
        ]}
        {...bind('qFlag')}
      />
      <LookUpFilter
        label={texts.survey()}
        subtitle={texts.surveySubtitle()}
        searchPlaceHolder={texts.surveySearchPlaceholder()}
        query={useAllCustomFeedbackQuery()}
        toOption={campaignOption}
        {...bind('qCFQuestionnaireID')}
      />
      <QuestionnaireFilter
        label={texts.questionnaire()}
        subtitle={texts.questionnaireSubtitle()}
        searchPlaceHolder={texts.questionnaireSearchPlaceholder()}
        {...bind('qQuestionnaire')}
      />
      <FilterRow
        label={texts.issueSource()}
        subtitle={texts.issueSourceSubtitle()}
        showSelectAll
        options={[
          { id: 'generic-title', title: generic(), isSectionTitle: true },
          { id: IssueTypeEnum.EXPENSE, title: texts.expense() },
          { id: IssueTypeEnum.LEAVE, title: texts.leave() },
          { id: IssueTypeEnum.TASKS, title: texts.tasks() },
          { id: IssueTypeEnum.OTHERS, title: texts.others() },
          { id: 'operational-title', title: operational(), isSectionTitle: true },
          { id: IssueTypeEnum.MANUAL_ADDITION, title: texts.manualAddition() },
          { id: IssueTypeEnum.REPORT, title: texts.report() },
          { id: IssueTypeEnum.CUSTOMER_FEEDBACK, title: texts.customerFeedback() },
        ]}
        {...bind('qIssueType')}
      />
      <UserFilter
        label={texts.assignedUser()}
        subtitle={texts.assignedUserSubtitle()}
        searchPlaceHolder={texts.assignedUserSearchPlaceholder()}
        {...bind('qUser')}
      />
      <DepartmentFilter
        label={texts.reporterDept()}
        subtitle={texts.reporterDeptSubtitle()}
        searchPlaceHolder={texts.reporterDeptSearchPlaceholder()}
        {...bind('qDepartment')}
      />
      <SiteFilter {...bind('qSite')} />
      <FilterRow
        label={texts.priority()}
        subtitle={texts.prioritySubtitle()}
        showSelectAll
        options={[
          { id: IssuePriorityTypeEnum.HIGH, title: LL.common.high() },
          { id: IssuePriorityTypeEnum.LOW, title: LL.common.low() },
          { id: IssuePriorityTypeEnum.MEDIUM, title: LL.common.medium() },
        ]}
        {...bind('qPriorityV2')}
      />
      <FilterRow
        label={texts.status()}
        subtitle={texts.statusSubtitle()}
        showSelectAll
        options={[
          { id: IssueStatusEnum.OPEN, title: LL.common.open() },
          { id: IssueStatusEnum.RESOLVED, title: LL.common.resolved() },
          { id: IssueStatusEnum.IN_PROGRESS, title: LL.common['in-progress']() },
          { id: IssueStatusEnum.IN_REVIEW, title: LL.common['in-review']() },
          { id: IssueStatusEnum.BLOCKED, title: LL.common.blocked() },
        ]}
        {...bind('qStatus')}
      />
      <FilterRow
        label={texts.secStatus()}
        subtitle={texts.secStatusSubtitle()}
        showSelectAll
        options={[
          { id: SecondaryIssueStatusEnum.ON_TIME, title: LL.common.onTime() },
          { id: SecondaryIssueStatusEnum.OVERDUE, title: LL.common.overdue() },
          { id: SecondaryIssueStatusEnum.BEHIND_TIME, title: LL.common.behindTime() },
        ]}
        {...bind('qSecStatus')}
      />
      <FilterRow
        label={texts.approvalStatus()}
        subtitle={texts.approvalStatusSubtitle()}
        options={[PENDING, APPROVED, REJECTED].map((id) => ({ id, title: LL.issue.issues.issueReview[id]() }))}
        {...bind('qApprovalStatus')}
      />
      <DateFilterRow
        label={texts.createdDate()}
        value={{ startDate: filter.qStartDate, endDate: filter.qEndDate }}
        onChange={({ startDate, endDate }) =>
          changeFilter({ qStartDate: startDate ?? undefined, qEndDate: endDate ?? undefined })
        }
      />
    </FilterSection>
  );
}

/**
 * The defaults only mark a choice when the draft has none. They are not written to it, so applying
 * an untouched draft adds no sorting to the query.
 */
function FilterBySort({ filter: { sortBy = 'createdAt', sortType = 'desc' }, changeFilter }: Props) {
  const { LL } = useI18nContext();
  const texts = LL.issue.issues.filter;
  // Each control passes just its own key. With a draft sorted by 'createdAt' and 'desc', choosing
  // 'dueDate' gives changeFilter({ sortBy: 'dueDate' }), and the direction stays 'desc'.
  return (
    <FilterSection title={texts.sortBy()}>
      <SortChoices
        choices={[
          { value: 'dueDate', label: texts.dueDate() },
          { value: 'createdAt', label: texts.createdDate() },
          { value: 'qPriority', label: texts.priority() },
          { value: 'qFlag', label: texts.flag() },
        ]}
        value={sortBy}
        onChange={(sortBy) => changeFilter({ sortBy })}
      />
      <Separator />
      <SortChoices
        choices={[
          { value: 'asc', label: LL.common.ascending(), icon: <ArrowDown /> },
          { value: 'desc', label: LL.common.descending(), icon: <ArrowUp /> },
        ]}
        value={sortType}
        onChange={(sortType) => changeFilter({ sortType })}
      />
    </FilterSection>
  );
}
