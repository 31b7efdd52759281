import { currentLL, useI18nContext } from '@/i18n/i18n-context';

/** What a screen reader says for what shows only an icon. A caller's `aria-label` replaces it. */
export function useSpokenNames() {
  // What tells of a failure may stand outside the provider of texts.
  const { LL = currentLL() } = useI18nContext();
  return {
    back: LL.common.back(),
    clearSearch: LL.common.clearSearch(),
    close: LL.common.close(),
    search: LL.common.search(),
    showPassword: LL.common.showPassword(),
    hidePassword: LL.common.hidePassword(),
    previousMonth: LL.common.previousMonth(),
    nextMonth: LL.common.nextMonth(),
    hours: LL.common.hours(),
    minutes: LL.common.minutes(),
  };
}
