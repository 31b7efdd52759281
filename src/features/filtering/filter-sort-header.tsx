import { type ReactElement } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { ScreenHeader, Title } from '@/ui';

interface Props {
  /** Stands at the end. */
  action?: ReactElement;
}

/** The way back and the title of a screen that filters and sorts a list. */
export function FilterSortHeader({ action }: Props) {
  const { LL } = useI18nContext();
  const { back } = useRouter();
  return (
    <ScreenHeader py="$tw2">
      <ScreenHeader.BackButton onPress={back} />
      {action ? (
        <>
          <Title f={1} numberOfLines={1}>
            {LL.common.filterSort()}
          </Title>
          {action}
        </>
      ) : (
        <ScreenHeader.Title>{LL.common.filterSort()}</ScreenHeader.Title>
      )}
    </ScreenHeader>
  );
}
