/*
 * Shows the beginning of a note in a box, with links that hand editing and deleting to the owner.
 */
import { Text, View } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import { Button } from '@/ui';

import { look } from './look';

/**
 * A note of exactly 100 characters is shown whole, one of 120 as its first 100 and three dots. The
 * limit of three lines may cut it further.
 */
const SHOWN_LENGTH = 100;

interface Props {
  note: string;
  onEdit: () => void;
  /**
   * Called at once on the press, without a question here.
   */
  onDelete: () => void;
}

export function InventoryNotePreview({ note, onEdit, onDelete }: Props) {
  const { LL } = useI18nContext();
  return (
    <View style={look.box}>
      <View style={look.section}>
        <Text style={[look.bold, look.grow]}>{LL.inventory.audit.note()}</Text>
        <Button variant="link" px="$tw2" onPress={onEdit}>
          {LL.common.edit()}
        </Button>
        <Button variant="link" px="$tw2" onPress={onDelete}>
          <Button.Text color="$indicatorred">{LL.common.delete()}</Button.Text>
        </Button>
      </View>
      <Text style={look.text} numberOfLines={3}>
        {note.length > SHOWN_LENGTH ? `${note.slice(0, SHOWN_LENGTH)}...` : note}
      </Text>
    </View>
  );
}
