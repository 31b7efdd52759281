import { Image } from 'expo-image';
import CircleUserRound from 'lucide-react-native/icons/circle-user-round';
import { StyleSheet } from 'react-native';

import { dayjs } from '@/domain/dates';
import { type IssueMessage } from '@/domain/issue-message';
import { useI18nContext } from '@/i18n/i18n-context';
import { useOverAllUsersQuery } from '@/services/look-ups/users';
import { Circle, color, Text, XStack } from '@/ui';
import { CheckMark } from '@/ui/check-mark';

/** Who wrote a message, and when. What the system wrote bears the product's name. */
export function MessageHeader({ message }: { message: IssueMessage }) {
  const { createdBy, createdByName, createdAt, messageType } = message;
  const { LL } = useI18nContext();
  const { data: users } = useOverAllUsersQuery();
  const isSystem = messageType === 'create' || messageType === 'approval-system';
  const photo = users?.find(({ userID }) => userID === createdBy)?.photoURL;
  return (
    <XStack ai="center" gap="$tw2">
      {isSystem ? (
        <CheckMark isChecked />
      ) : (
        <Circle size={28} ov="hidden" bg="$neutralGray100">
          <CircleUserRound size={24} color={color.neutralGray600} />
          {!!photo && <Image source={photo} contentFit="cover" style={StyleSheet.absoluteFill} />}
        </Circle>
      )}
      <Text bold fs={1} numberOfLines={1}>
        {isSystem ? 'Tavelo' : createdByName || LL.issue.issues.issueActivity.unknownUser()}
      </Text>
      <Text caption gray>
        {dayjs(createdAt).format('DD MMM YY, HH:mm')}
      </Text>
    </XStack>
  );
}
