/*
 * Keeps the search, filter and folding of the overview and derives its sections from them. Typed
 * text becomes the applied search after a short wait, and the questions are then grouped into both
 * tabs, of which the active one is returned. The tab and the filter live in atoms, so other
 * screens can set them beforehand.
 */
import { useAtom } from 'jotai';
import { useEffect, useMemo, useState } from 'react';

import {
  activeTabAtom,
  QuestionnaireOverviewTab,
  showRequiredQuestionsOnlyAtom,
} from '@/audits/answering/questionnaire-state';
import { type Question } from '@/domain/question';
import { useI18nContext } from '@/i18n/i18n-context';
import { type TabItem } from '@/ui';

import { groupQuestions } from './overview-sections';

const SEARCH_WAIT_MS = 250;

/** What the overview lists of these questions, as the person has searched, filtered and folded it. */
export function useOverview(questions: Question[]) {
  const { LL } = useI18nContext();
  const [activeTab, setActiveTab] = useAtom(activeTabAtom);
  const [isRequiredOnly, setIsRequiredOnly] = useAtom(showRequiredQuestionsOnlyAtom);
  const [typedSearch, setTypedSearch] = useState('');
  const [search, setSearch] = useState('');
  // Holds titles, so a category that is in both tabs is folded in both.
  const [closed, setClosed] = useState<ReadonlySet<string>>(new Set());

  useEffect(() => {
    const apply = () => {
      setSearch(typedSearch);
      // What was found must be seen.
      if (typedSearch) setClosed(new Set());
    };
    const timer = setTimeout(apply, SEARCH_WAIT_MS);
    // Each keystroke cancels the timer before it: typing "ab" quickly applies "ab" once, 250 ms
    // after the b.
    return () => clearTimeout(timer);
  }, [typedSearch]);

  const tabs = useMemo(
    () => groupQuestions(questions, { search, isRequiredOnly }),
    [questions, search, isRequiredOnly],
  );
  const categories = [...new Set(Object.values(tabs).flatMap((sections) => sections.map(({ title }) => title)))];
  // The length is checked because every() is true for an empty list, which would make an empty
  // overview count as folded.
  const isAllClosed = categories.length > 0 && categories.every((title) => closed.has(title));

  const names = LL.questionnaire.overview;
  const tabItems: TabItem<QuestionnaireOverviewTab>[] = [
    { value: QuestionnaireOverviewTab.UNANSWERED, label: names.unanswered(), onPress: setActiveTab },
    { value: QuestionnaireOverviewTab.ANSWERED, label: names.answered(), onPress: setActiveTab },
  ];
  return {
    tabItems,
    activeTab,
    sections: tabs[activeTab],
    isRequiredOnly,
    setIsRequiredOnly,
    search: typedSearch,
    setSearch: setTypedSearch,
    closed,
    isAllClosed,
    toggle: (title: string) =>
      setClosed(
        (before) => new Set(before.has(title) ? [...before].filter((one) => one !== title) : [...before, title]),
      ),
    // Replaces the whole set. While a search leaves one category, folding all keeps that title
    // alone and forgets those folded before.
    toggleAll: () => setClosed(new Set(isAllClosed ? [] : categories)),
  };
}
