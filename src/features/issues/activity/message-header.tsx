import { Image } from 'expo-image';
import Check from 'lucide-react-native/icons/check';
import CircleUserRound from 'lucide-react-native/icons/circle-user-round';
import { StyleSheet, Text, View } from 'react-native';

import { dayjs } from '@/domain/dates';
import { type IssueMessage } from '@/domain/issue-message';
import { useI18nContext } from '@/i18n/i18n-context';
import { useOverAllUsersQuery } from '@/services/look-ups/users';
import { color, routerFonts } from '@/ui';
import { plainText } from '@/ui/plain-look';

/** Who wrote a message, and when. What the system wrote bears the product's name. */
export function MessageHeader({ message }: { message: IssueMessage }) {
  const { createdBy, createdByName, createdAt, messageType } = message;
  const { LL } = useI18nContext();
  const { data: users } = useOverAllUsersQuery();
  const isSystem = messageType === 'create' || messageType === 'approval-system';
  const photo = users?.find(({ userID }) => userID === createdBy)?.photoURL;
  return (
    <View style={styles.row}>
      <View style={[styles.picture, isSystem && styles.system]}>
        {isSystem ? (
          <Check size={18} strokeWidth={3} color={color.shade0} />
        ) : (
          <CircleUserRound size={24} color={color.neutralGray600} />
        )}
        {!isSystem && !!photo && <Image source={photo} contentFit="cover" style={StyleSheet.absoluteFill} />}
      </View>
      <Text numberOfLines={1} style={styles.name}>
        {isSystem ? 'Tavelo' : createdByName || LL.issue.issues.issueActivity.unknownUser()}
      </Text>
      {!!createdAt && <Text style={styles.time}>{dayjs(createdAt).format('DD MMM YY, HH:mm')}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
  picture: {
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
    overflow: 'hidden',
    backgroundColor: color.neutralGray100,
  },
  system: { backgroundColor: color.primary },
  name: { ...plainText, ...routerFonts.bold, flexShrink: 1 },
  time: { ...plainText, fontSize: 12, lineHeight: 18, color: color.neutralGray500 },
});
