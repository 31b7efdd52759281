import Check from 'lucide-react-native/icons/check';
import { View } from 'tamagui';

import { color } from './tokens';

/** A check box as a picture: the row around it is what can be pressed. */
export function CheckMark({ isChecked }: { isChecked: boolean }) {
  return (
    <View
      aria-hidden
      w={20}
      h={20}
      ai="center"
      jc="center"
      br="$tw1"
      borderWidth={1}
      boc={isChecked ? '$primary' : '$neutralGray400'}
      bg={isChecked ? '$primary' : 'white'}
    >
      {isChecked && <Check size={14} strokeWidth={3} color={color.shade0} />}
    </View>
  );
}
