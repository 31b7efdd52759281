import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { type ReactNode, useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { color, ListItem, Sheet, YStack } from '@/ui';
import { CheckMark } from '@/ui/check-mark';
import { SheetFooter } from '@/ui/sheet-footer';
import { SheetHeader } from '@/ui/sheet-header';
import { useSelectedItemController } from '@/ui/use-selected-item-controller';

/** What is ticked in an open sheet, before it is saved. */
export type Ticks = Pick<ReturnType<typeof useSelectedItemController>, 'selectedId' | 'toggleSelectedId'>;

interface Props {
  label: string;
  /** Of the sheet; the label when absent. */
  title?: string;
  subtitle: string;
  value: string[];
  onChange: (value: string[]) => void;
  /** The options are a list that scrolls by itself. */
  isLong?: boolean;
  children: (ticks: Ticks) => ReactNode;
}

/** One row of the filter screen, with the sheet in which its values are chosen. */
export function FilterGroup({ label, title = label, subtitle, value, onChange, isLong = false, children }: Props) {
  const { LL } = useI18nContext();
  const [isOpen, setIsOpen] = useState(false);
  const { save, clear, ...ticks } = useSelectedItemController({
    initialSelectedId: value,
    onOpenChange: setIsOpen,
    onSave: onChange,
    onClear: () => onChange([]),
  });

  return (
    <>
      <ListItem onPress={() => setIsOpen(true)}>
        <ListItem.Text f={1}>{label}</ListItem.Text>
        {value.length > 0 && <ListItem.HelperText>{value.length}</ListItem.HelperText>}
        <ChevronRight size={20} color={color.neutralGray600} />
      </ListItem>
      <Sheet
        modal
        disableDrag
        unmountChildrenWhenHidden
        snapPointsMode={isLong ? 'percent' : 'fit'}
        open={isOpen}
        onOpenChange={setIsOpen}
      >
        <Sheet.Overlay />
        <Sheet.Frame>
          <SheetHeader title={title} subtitle={subtitle} />
          {children(ticks)}
          <SheetFooter onSave={save} onClear={clear} saveLabel={LL.common.save()} clearLabel={LL.common.clear()} />
        </Sheet.Frame>
      </Sheet>
    </>
  );
}

interface OptionProps {
  id: string;
  title: string;
  description?: string;
  ticks: Ticks;
}

export function FilterOption({ id, title, description, ticks }: OptionProps) {
  const isTicked = ticks.selectedId[id] ?? false;
  return (
    <ListItem role="checkbox" aria-checked={isTicked} py="$tw4" onPress={() => ticks.toggleSelectedId(id)}>
      <CheckMark isChecked={isTicked} />
      <YStack f={1}>
        <ListItem.Text>{title}</ListItem.Text>
        {!!description && <ListItem.Description>{description}</ListItem.Description>}
      </YStack>
    </ListItem>
  );
}
