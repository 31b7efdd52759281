import EllipsisVertical from 'lucide-react-native/icons/ellipsis-vertical';
import Star from 'lucide-react-native/icons/star';
import Users from 'lucide-react-native/icons/users';
import { memo } from 'react';

import { dayjs } from '@/domain/dates';
import { useI18nContext } from '@/i18n/i18n-context';
import { Button, color, ListItem, Text, XStack, YStack } from '@/ui';

import { FileIcon } from './file-icon';
import { type RepositoryEntity } from './repository-repository';

interface Props {
  entity: RepositoryEntity;
  onPress?: (entity: RepositoryEntity) => void;
  onMore: (entity: RepositoryEntity) => void;
}

export const RepositoryItemListCard = memo(function RepositoryItemListCard({ entity, onPress, onMore }: Props) {
  const { LL } = useI18nContext();
  const { name, kind, mimeType, isStarred, isSharedWithMe, sharedUsers = [], lastModified, updatedAt } = entity;
  const modified = dayjs(lastModified ?? updatedAt ?? null);
  return (
    <ListItem py="$tw3" onPress={onPress && (() => onPress(entity))}>
      <FileIcon kind={kind} mimeType={mimeType} />
      <YStack f={1} gap="$tw1">
        <Text>{name}</Text>
        <XStack ai="center" gap="$tw1.5">
          {isStarred && <Star size={14} color={color.neutralGray600} fill={color.neutralGray600} />}
          {(isSharedWithMe || sharedUsers.length > 0) && <Users size={14} color={color.neutralGray600} />}
          <Text caption gray>
            {LL.repository.modified()} • {modified.isValid() ? modified.format('DD MMMM YYYY') : '-'}
          </Text>
        </XStack>
      </YStack>
      <Button variant="ghost" p="$tw2.5" aria-label={`${LL.common.more()}: ${name}`} onPress={() => onMore(entity)}>
        <EllipsisVertical size={20} color={color.neutralGray600} />
      </Button>
    </ListItem>
  );
});

/** Of a day, as people speak of it. */
export function RepositoryHeading({ date }: { date: string }) {
  const { LL } = useI18nContext();
  const day = dayjs(date || null);
  const today = dayjs().startOf('day');
  const text = () => {
    if (!day.isValid()) return LL.repository.unknownDate();
    if (day.isSame(today, 'day')) return LL.repository.today();
    if (day.isSame(today.subtract(1, 'day'), 'day')) return LL.repository.yesterday();
    return day.isAfter(today.subtract(7, 'day')) ? day.format('dddd') : day.format('D MMMM');
  };
  return (
    <Text bold px="$tw4" pt="$tw4" pb="$tw1" role="heading">
      {text()}
    </Text>
  );
}
