import { useScheduleParams, useSearchParamController } from '@/audits/schedules/schedule-screen-controller';
import { ListSearchBar } from '@/features/filtering/list-search-bar';
import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';

export function ScheduleSearchBar() {
  const { LL } = useI18nContext();
  const { push } = useRouter();
  const { params } = useScheduleParams();
  return (
    <ListSearchBar
      param={useSearchParamController()}
      placeholder={LL.schedule.schedule.search()}
      openFilter={(search) => push({ pathname: '/schedule/filter-option', query: { ...params, search } })}
    />
  );
}
