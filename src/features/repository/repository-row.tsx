import CircleCheck from 'lucide-react-native/icons/circle-check';
import EllipsisVertical from 'lucide-react-native/icons/ellipsis-vertical';
import Star from 'lucide-react-native/icons/star';
import Users from 'lucide-react-native/icons/users';
import { memo, type PropsWithChildren, type ReactElement } from 'react';
import { Pressable, StyleSheet } from 'react-native';

import { dayjs } from '@/domain/dates';
import { useI18nContext } from '@/i18n/i18n-context';
import { Button, color, Text, XStack, YStack } from '@/ui';
import { chosenState } from '@/ui/pressable';

import { FileIcon } from './file-icon';
import { type RepositoryEntity } from './repository-repository';

interface Props {
  entity: RepositoryEntity;
  /** Nothing while entries aren't being ticked. */
  isTicked: boolean | undefined;
  /** No more can be ticked. */
  isDisabled: boolean;
  onPress: (entity: RepositoryEntity) => void;
  onLongPress: (entity: RepositoryEntity) => void;
  onMore: (entity: RepositoryEntity) => void;
}

/** A press and a long one: the kit's rows know only the first. */
const PressSurface = ({ entity, isTicked, isDisabled, onPress, onLongPress, children }: PropsWithChildren<Props>) => (
  <Pressable
    role="button"
    {...(isTicked !== undefined && chosenState(isTicked))}
    disabled={isDisabled}
    style={({ pressed }) => [styles.surface, pressed && styles.pressed]}
    onPress={() => onPress(entity)}
    onLongPress={() => onLongPress(entity)}
  >
    {children}
  </Pressable>
);

const styles = StyleSheet.create({
  // A long press would mark the words in a browser.
  surface: { flex: 1, borderRadius: 8, userSelect: 'none' },
  pressed: { backgroundColor: color.neutralGray100 },
});

const SmallIcon = ({ entity: { kind, mimeType }, isTicked }: Pick<Props, 'entity' | 'isTicked'>) =>
  isTicked ? <CircleCheck size={24} color={color.tertiary} /> : <FileIcon kind={kind} mimeType={mimeType} />;

const Marks = ({ entity: { isStarred, isSharedWithMe, sharedUsers = [] } }: Pick<Props, 'entity'>) => (
  <>
    {isStarred && <Star size={14} color={color.neutralGray600} fill={color.neutralGray600} />}
    {(isSharedWithMe || sharedUsers.length > 0) && <Users size={14} color={color.neutralGray600} />}
  </>
);

function MoreButton({ entity, onMore }: Pick<Props, 'entity' | 'onMore'>) {
  const { common } = useI18nContext().LL;
  return (
    <Button
      variant="ghost"
      p="$tw2.5"
      testID="file-show-more-btn"
      aria-label={`${common.more()}: ${entity.name}`}
      onPress={() => onMore(entity)}
    >
      <EllipsisVertical size={20} color={color.neutralGray600} />
    </Button>
  );
}

/** How a row looks, of a file that is there and of one on its way. */
export const ListCardContent = ({ icon, name, children }: PropsWithChildren<{ icon: ReactElement; name: string }>) => (
  <XStack ai="center" gap="$tw3" pl="$tw4" py="$tw3">
    {icon}
    <YStack f={1} gap="$tw1">
      <Text ta="left">{name}</Text>
      <XStack ai="center" gap="$tw1.5">
        {children}
      </XStack>
    </YStack>
  </XStack>
);

export const RepositoryItemListCard = memo(function RepositoryItemListCard(props: Props) {
  const { LL } = useI18nContext();
  const { name, lastModified, updatedAt } = props.entity;
  const modified = dayjs(lastModified ?? updatedAt ?? null);
  return (
    <XStack ai="center" pr="$tw4" bg={props.isTicked ? '$tertiary200' : '$shade0'}>
      <PressSurface {...props}>
        <ListCardContent icon={<SmallIcon {...props} />} name={name}>
          <Marks {...props} />
          <Text caption gray fs={1} ta="left">
            {LL.repository.modified()} • {modified.isValid() ? modified.format('DD MMMM YYYY') : '-'}
          </Text>
        </ListCardContent>
      </PressSurface>
      <MoreButton {...props} />
    </XStack>
  );
});

interface TileProps {
  icon: ReactElement;
  name: string;
  isGray?: boolean;
}

/** The same for a tile. It leaves room for a button at the end of the name. */
export const GridCardContent = ({ icon, name, isGray, children }: PropsWithChildren<TileProps>) => (
  <YStack gap="$tw1" p="$tw2">
    <YStack
      h={120}
      ai="center"
      jc="center"
      br="$tw2"
      borderWidth={1}
      boc="$neutralGray200"
      bg={isGray ? '$neutralGray100' : '$shade0'}
    >
      {children}
    </YStack>
    <XStack h={42} ai="center" gap="$tw1.5" pr={MORE_WIDTH}>
      {icon}
      <Text f={1} caption ta="left" numberOfLines={2}>
        {name}
      </Text>
    </XStack>
  </YStack>
);

/** The place of that button. */
export const GridCardButton = ({ children }: PropsWithChildren) => (
  <YStack pos="absolute" b={9} r={8}>
    {children}
  </YStack>
);

export const RepositoryItemGridCard = memo(function RepositoryItemGridCard(props: Props) {
  const { name, kind, mimeType } = props.entity;
  return (
    <YStack br="$tw2" bg={props.isTicked ? '$tertiary200' : '$shade0'}>
      <PressSurface {...props}>
        <GridCardContent icon={<SmallIcon {...props} />} name={name}>
          <FileIcon kind={kind} mimeType={mimeType} size={72} />
          <XStack pos="absolute" b={8} r={8} gap="$tw1">
            <Marks {...props} />
          </XStack>
        </GridCardContent>
      </PressSurface>
      <GridCardButton>
        <MoreButton {...props} />
      </GridCardButton>
    </YStack>
  );
});

/** The width of the button that lies at a tile's end. */
const MORE_WIDTH = 40;

/** The heading of a day, as people speak of it. */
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
    <Text bold px="$tw4" pt="$tw4" pb="$tw1" role="heading" aria-level={3}>
      {text()}
    </Text>
  );
}
