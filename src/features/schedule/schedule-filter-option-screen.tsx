import ArrowDown from 'lucide-react-native/icons/arrow-down';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import { type ReactElement } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { FilterGroup, FilterOption } from '@/features/filtering/filter-row';
import { SiteOptions } from '@/features/filtering/site-filter';
import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { Button, ListItem, Screen, ScreenHeader, ScrollView, Separator, Text, XStack } from '@/ui';
import { chosenState } from '@/ui/pressable';

import { useFilterController } from './filter-controller';
import { useHasTeamAuditFilter } from './view-by';

type FilterProps = Pick<ReturnType<typeof useFilterController>, 'filter' | 'fixed' | 'changeFilter'>;

export function ScheduleFilterOptionScreen() {
  const { LL } = useI18nContext();
  const { back } = useRouter();
  const { bottom } = useSafeAreaInsets();
  const { updateFilter, resetFilter, ...filterProps } = useFilterController();
  return (
    <Screen>
      <ScreenHeader py="$tw2">
        <ScreenHeader.BackButton onPress={back} />
        <ScreenHeader.Title>{LL.common.filterSort()}</ScreenHeader.Title>
      </ScreenHeader>
      <ScrollView f={1}>
        <FilterGroups {...filterProps} />
        <FilterSortBy {...filterProps} />
      </ScrollView>
      <XStack gap="$tw2" px="$tw4" pt="$tw2" pb={bottom + 8}>
        <Button f={1} variant="outlined" onPress={resetFilter}>
          {LL.common.reset()}
        </Button>
        <Button f={1} onPress={updateFilter}>
          {LL.common.apply()}
        </Button>
      </XStack>
    </Screen>
  );
}

function SectionTitle({ children }: { children: string }) {
  return (
    <>
      <Text bold px="$tw4" pt="$tw5" pb="$tw2">
        {children}
      </Text>
      <Separator />
    </>
  );
}

function FilterGroups({ filter, fixed, changeFilter }: FilterProps) {
  const { LL } = useI18nContext();
  const hasScheduleTypes = useHasTeamAuditFilter();
  const texts = LL.schedule.filter.filter;
  const status = LL.schedule.status;
  return (
    <>
      <SectionTitle>{LL.common.filterBy()}</SectionTitle>
      {fixed !== 'siteIds' && (
        <FilterGroup
          label={texts.site()}
          subtitle={texts.siteDescription()}
          value={filter.siteIds}
          onChange={(siteIds) => changeFilter({ siteIds })}
          isLong
        >
          {(ticks) => <SiteOptions ticks={ticks} />}
        </FilterGroup>
      )}
      {fixed !== 'statuses' && (
        <FilterGroup
          label={texts.status()}
          title={texts.reportStatus()}
          subtitle={texts.statusDescription()}
          value={filter.statuses}
          onChange={(statuses) => changeFilter({ statuses })}
        >
          {(ticks) => (
            <>
              <FilterOption id="completed" title={status.completed()} ticks={ticks} />
              <FilterOption id="in-progress" title={status['in-progress']()} ticks={ticks} />
              <FilterOption id="not-started" title={status['not-started']()} ticks={ticks} />
              <FilterOption id="overdue" title={status.overdue()} ticks={ticks} />
            </>
          )}
        </FilterGroup>
      )}
      <FilterGroup
        label={texts.reportType()}
        subtitle={texts.reportTypeDescription()}
        value={filter.types}
        onChange={(types) => changeFilter({ types })}
      >
        {(ticks) => (
          <>
            <FilterOption id="adhoc" title={LL.schedule.type.adhoc()} ticks={ticks} />
            <FilterOption id="scheduled" title={LL.schedule.type.scheduled()} ticks={ticks} />
          </>
        )}
      </FilterGroup>
      {hasScheduleTypes && fixed !== 'scheduleType' && (
        <FilterGroup
          label={texts.scheduleType()}
          subtitle={texts.scheduleTypeDescription()}
          value={filter.scheduleType}
          onChange={(scheduleType) => changeFilter({ scheduleType })}
        >
          {(ticks) => (
            <>
              <FilterOption id="single" title={LL.schedule.filter.scheduleType.single()} ticks={ticks} />
              <FilterOption id="team" title={LL.schedule.filter.scheduleType.team()} ticks={ticks} />
            </>
          )}
        </FilterGroup>
      )}
    </>
  );
}

function FilterSortBy({ filter: { sortFields, sortDirections }, changeFilter }: FilterProps) {
  const { LL } = useI18nContext();
  const { sortField, sortOrder } = LL.schedule.filter;
  const field = (value: string, label: string) => (
    <Choice label={label} isChosen={value === sortFields} onPress={() => changeFilter({ sortFields: value })} />
  );
  const direction = (value: string, label: string, icon: ReactElement<{ size?: number; color?: string }>) => (
    <Choice
      label={label}
      icon={icon}
      isChosen={value === sortDirections}
      onPress={() => changeFilter({ sortDirections: value })}
    />
  );
  return (
    <>
      <SectionTitle>{LL.common.sortBy()}</SectionTitle>
      {field('siteName', sortField.siteName())}
      {field('status', sortField.status())}
      {field('type', sortField.type())}
      <Separator />
      {direction('asc', sortOrder.asc(), <ArrowUp />)}
      {direction('desc', sortOrder.desc(), <ArrowDown />)}
    </>
  );
}

interface ChoiceProps {
  label: string;
  icon?: ReactElement<{ size?: number; color?: string }>;
  isChosen: boolean;
  onPress: () => void;
}

function Choice({ label, icon, isChosen, onPress }: ChoiceProps) {
  return (
    <ListItem py="$tw4" px="$tw6" onPress={onPress} {...chosenState(isChosen)}>
      {icon && <ListItem.Icon>{icon}</ListItem.Icon>}
      <ListItem.Text f={1}>{label}</ListItem.Text>
      {isChosen && <ListItem.SelectIndicator />}
    </ListItem>
  );
}
