/*
 * Draws one checkbox row whose tick and label both follow isAll and whose press calls toggleAll;
 * it keeps no state, so it can't disagree with the rows below.
 */
import { useI18nContext } from '@/i18n/i18n-context';
import { ListItem } from '@/ui';
import { CheckMark } from '@/ui/check-mark';

import { type IssueSelection } from './selection';

/** Stands above the list while issues are ticked. */
export function SelectAll({ isAll, toggleAll }: Pick<IssueSelection, 'isAll' | 'toggleAll'>) {
  const { LL } = useI18nContext();
  return (
    <ListItem role="checkbox" aria-checked={isAll} py="$tw2" onPress={toggleAll}>
      <CheckMark isChecked={isAll} />
      <ListItem.Text>{isAll ? LL.common.unselectAll() : LL.common.selectAll()}</ListItem.Text>
    </ListItem>
  );
}
