/*
 * Lets a person tick movement types in a sheet and hands the list over only when a button is
 * pressed. MovementSheet is the frame; Choice holds the ticks as a draft of its own, begun from
 * the types it is given. Saving for one product happens at once, whereas applying to all first
 * opens a dialog and waits for the confirmation. Both buttons are disabled while nothing is
 * ticked.
 */
import { useState } from 'react';

import { type MovementType, movementTypes } from '@/domain/stock-counts';
import { useI18nContext } from '@/i18n/i18n-context';
import { Alert, Button, Checkbox, ListItem, ScrollView, Text, XStack, YStack } from '@/ui';
import { ConfirmDialog } from '@/ui/confirm-dialog';
import { TitledSheet } from '@/ui/titled-sheet';

import { getMovementTexts } from './movement-texts';

interface Props {
  /**
   * Where the draft starts. Choice reads it when it mounts, and a later change doesn't reach a
   * draft that is already there.
   */
  chosen: readonly MovementType[];
  onSave: (types: MovementType[]) => void;
  onApplyToAll: (types: MovementType[]) => void;
  isOpen: boolean;
  onClose: () => void;
}

/** Which movements are entered, for one product or for all. Closing it changes nothing. */
export function MovementSheet({ isOpen, onClose, ...props }: Props) {
  const { LL } = useI18nContext();
  return (
    <TitledSheet title={LL.inventory.audit.stockMovement()} isOpen={isOpen} onClose={onClose} height={85}>
      <Choice onClose={onClose} {...props} />
    </TitledSheet>
  );
}

function Choice({ chosen, onSave, onApplyToAll, onClose }: Omit<Props, 'isOpen'>) {
  const { LL } = useI18nContext();
  const texts = LL.inventory.audit;
  // A copy, as the list given is read-only. Each toggle builds a new list from movementTypes: for
  // the pressed type the comparison flips its state, true against true drops it and false against
  // true adds it, while the others stay as they were. A type that movementTypes doesn't list falls
  // out at the first toggle.
  const [types, setTypes] = useState<MovementType[]>([...chosen]);
  const [isAsking, setIsAsking] = useState(false);
  /** They keep the order in which they are listed. */
  const toggle = (type: MovementType) =>
    setTypes((before) =>
      [...movementTypes.in, ...movementTypes.out].filter((one) => before.includes(one) !== (one === type)),
    );
  const groups = [
    { title: texts.stockIn(), types: movementTypes.in },
    { title: texts.stockOut(), types: movementTypes.out },
  ];
  return (
    <>
      <ScrollView f={1}>
        <Alert mx="$tw4">
          <Alert.Icon />
          <Alert.Text>{texts.stockTypeSelectionAlert()}</Alert.Text>
        </Alert>
        {groups.map((group) => (
          <YStack key={group.title} pt="$tw4">
            <Text bold px="$tw4">
              {group.title}
            </Text>
            {group.types.map((type) => {
              const { title, description } = getMovementTexts(type, LL);
              // The row is what is pressed and what a screen reader announces as a checkbox. The
              // Checkbox inside only shows this value: it takes no touches and is hidden from
              // accessibility, so one press toggles once.
              const isChosen = types.includes(type);
              return (
                <ListItem
                  key={type}
                  role="checkbox"
                  aria-checked={isChosen}
                  aria-label={title}
                  gap="$tw3"
                  py="$tw2"
                  onPress={() => toggle(type)}
                >
                  <Checkbox checked={isChosen} tabIndex={-1} aria-hidden pointerEvents="none">
                    <Checkbox.Indicator />
                  </Checkbox>
                  <YStack f={1} miw={0}>
                    <Text ta="left">{title}</Text>
                    <Text caption gray ta="left">
                      {description}
                    </Text>
                  </YStack>
                </ListItem>
              );
            })}
          </YStack>
        ))}
      </ScrollView>
      <XStack gap="$tw3" px="$tw4" pt="$tw3" pb="$tw4">
        <Button f={1} variant="outlined" disabled={types.length === 0} onPress={() => setIsAsking(true)}>
          {texts.applyToAllSkus()}
        </Button>
        <Button
          f={1}
          disabled={types.length === 0}
          onPress={() => {
            // The draft is handed over before the sheet closes, as it lives only in this
            // component's state.
            onSave(types);
            onClose();
          }}
        >
          {LL.common.save()}
        </Button>
      </XStack>
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title={texts.applyToAllSkus()}
        description={texts.applySkusAllConfirmationTitle()}
        onConfirm={() => {
          // Reached only through the dialog's confirmation. Dismissing the dialog leaves the sheet
          // and its draft as they are.
          onApplyToAll(types);
          onClose();
        }}
      />
    </>
  );
}
