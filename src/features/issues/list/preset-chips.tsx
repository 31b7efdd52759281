/*
 * Shows the filter chips between two chevrons. Which preset is lit follows from the address, and
 * pressing one writes to it; the last chip opens the sheet of saved filters instead. Whether that
 * sheet is open is kept here and shared with it, so that it can close itself.
 */
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { useState } from 'react';

import { ChipRow } from '@/features/filtering/chip-row';
import { useI18nContext } from '@/i18n/i18n-context';
import { color, XStack } from '@/ui';

import { PresetFilter, useIssuePresetFilters } from './preset-filters';
import { SavedFilterList } from './saved-filter-list';

/**
 * Has to differ from the values in PresetFilter, since the press handler tells this chip from the
 * presets by its value alone. activeFilter doesn't take this value, so the chip isn't lit by it.
 */
const SAVED_FILTERS = 'saved-filters';

/** Ready filters, and the person's own ones. */
export function IssuesDefaultFilter() {
  const { LL } = useI18nContext();
  const { activeFilter, selectPresetFilter } = useIssuePresetFilters();
  const [isOpen, setIsOpen] = useState(false);
  const texts = LL.issue.issues.filter;
  return (
    <XStack ai="center" gap="$tw1" px="$tw1">
      <ChevronLeft size={16} color={color.neutralGray600} />
      <ChipRow
        choices={[
          { value: PresetFilter.ALL, label: LL.common.all() },
          { value: PresetFilter.OVERDUE, label: LL.common.overdue() },
          { value: PresetFilter.MY_ISSUES, label: texts.myIssues() },
          { value: PresetFilter.MY_APPROVAL_QUEUE, label: texts.myApprovalQueue() },
          { value: SAVED_FILTERS, label: texts.mySavedFilters() },
        ]}
        value={activeFilter}
        onPress={(value) => (value === SAVED_FILTERS ? setIsOpen(true) : selectPresetFilter(value))}
      />
      <ChevronRight size={16} color={color.neutralGray600} />
      <SavedFilterList isOpen={isOpen} setIsOpen={setIsOpen} />
    </XStack>
  );
}
