import { type ReactElement } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { ScreenHeader, Title } from '@/ui';

interface Props {
  /** "Filter & Sort", unless the screen has a name of its own. */
  title?: string;
  /** Stands at the end. */
  action?: ReactElement;
  /** The id of the button that leads back, for tests. */
  backID?: string;
}

/** The way back and the title of a screen that filters and sorts a list. */
export function FilterSortHeader({ title: name, action, backID }: Props) {
  const { LL } = useI18nContext();
  const title = name ?? LL.common.filterSort();
  const { back } = useRouter();
  return (
    <ScreenHeader>
      <ScreenHeader.BackButton testID={backID} onPress={back} />
      {action ? (
        <>
          <Title render="h1" f={1} numberOfLines={1} maxFontSizeMultiplier={1.2}>
            {title}
          </Title>
          {action}
        </>
      ) : (
        <ScreenHeader.Title>{title}</ScreenHeader.Title>
      )}
    </ScreenHeader>
  );
}
