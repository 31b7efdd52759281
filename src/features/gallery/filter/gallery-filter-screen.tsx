/*
 * Keeps a draft of the gallery's filter and hands it over as the query of the gallery's address.
 * The draft starts from the parameters in force, and the rows write their parts into it. Reset
 * leaves the draft aside and opens the gallery without a query. The date row and the address both
 * take their days from `getDays`, so they agree on the range.
 */
import ArrowDown from 'lucide-react-native/icons/arrow-down';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import { useState } from 'react';

import { DateFilterRow } from '@/features/filtering/date-filter-row';
import { FilterRow } from '@/features/filtering/filter-row';
import { FilterScreen, FilterSection } from '@/features/filtering/filter-screen';
import { DepartmentFilter, QuestionnaireFilter, UserFilter } from '@/features/filtering/look-up-filters';
import { SiteFilter } from '@/features/filtering/site-filter';
import { SortChoices } from '@/features/filtering/sort-choices';
import { type GalleryFilter, getDays, useGalleryParams } from '@/features/gallery/data/gallery-params';
import { useI18nContext } from '@/i18n/i18n-context';
import { ROUTE } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';

/** Edits what the gallery shows. The gallery gets it with "Apply", in its address. */
export function GalleryFilterOptionScreen() {
  const { gallery, common } = useI18nContext().LL;
  const texts = gallery.filter;
  const { replace } = useRouter();
  const { params } = useGalleryParams();
  // The parameters only seed the draft: a later change of the address doesn't reach it while this
  // screen stays mounted.
  const [filter, setFilter] = useState<GalleryFilter>(params);
  // Merges into the latest draft rather than the one of this render, so two changes in a row don't
  // lose each other. A key given as undefined overwrites the old value, which is how a cleared
  // date is dropped.
  const change = (changes: GalleryFilter) => setFilter((current) => ({ ...current, ...changes }));
  // Without a choice the direction is 'desc', and Apply writes it into the address even when
  // nobody touched it.
  const { sortDirections = 'desc' } = filter;
  /** Binds a row to the list of this name. */
  const bind = (name: 'source' | 'type' | 'qnrs' | 'auditors' | 'siteID' | 'deptIDs') => ({
    value: filter[name] ?? [],
    // The computed key replaces just this list, so the other rows keep theirs.
    onChange: (value: string[]) => change({ [name]: value }),
  });

  // In the query of Apply the order matters: `getDays` is spread after the draft, so its days win.
  // A draft with only a start of 2026-11-01 is applied with 2026-11-01 as its end too.
  return (
    <FilterScreen
      onReset={() => replace(ROUTE.gallery)}
      onApply={() => replace({ pathname: ROUTE.gallery, query: { ...filter, ...getDays(filter), sortDirections } })}
    >
      <FilterSection title={common.filterBy()}>
        <FilterRow
          label={texts.source()}
          subtitle={texts.sourceDesc()}
          showSelectAll
          options={[
            { id: 'report', title: texts.reports() },
            { id: 'issue', title: texts.issueTracker() },
          ]}
          {...bind('source')}
        />
        <FilterRow
          label={texts.attachmentType()}
          subtitle={texts.attachmentTypeDesc()}
          showSelectAll
          options={[
            { id: 'image', title: texts.image() },
            { id: 'video', title: texts.video() },
          ]}
          {...bind('type')}
        />
        <SiteFilter subtitle={texts.siteDesc()} {...bind('siteID')} />
        <DepartmentFilter
          label={texts.department()}
          subtitle={texts.deptDesc()}
          searchPlaceHolder={texts.departmentSearch()}
          {...bind('deptIDs')}
        />
        <UserFilter
          label={texts.auditor()}
          subtitle={texts.auditorDesc()}
          searchPlaceHolder={texts.auditorSearch()}
          {...bind('auditors')}
        />
        <QuestionnaireFilter
          label={texts.questionnaire()}
          subtitle={texts.questionnaireDesc()}
          searchPlaceHolder={texts.questionnaireSearch()}
          {...bind('qnrs')}
        />
        <DateFilterRow
          label={texts.dateRange()}
          // Without a choice, these are the days that the gallery shows.
          value={getDays(filter)}
          onChange={({ startDate, endDate }) =>
            change({ startDate: startDate ?? undefined, endDate: endDate ?? undefined })
          }
        />
      </FilterSection>
      <FilterSection title={texts.sortDirection()}>
        <SortChoices
          choices={[
            { value: 'asc', label: texts.ascending(), icon: <ArrowDown /> },
            { value: 'desc', label: texts.descending(), icon: <ArrowUp /> },
          ]}
          value={sortDirections}
          onChange={(direction) => change({ sortDirections: direction })}
        />
      </FilterSection>
    </FilterScreen>
  );
}
