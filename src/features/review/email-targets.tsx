import Plus from 'lucide-react-native/icons/plus';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { type EmailTarget } from '@/domain/email-target';
import { useI18nContext } from '@/i18n/i18n-context';
import { isEmailAddress } from '@/services/text';
import { Button, color, Input, ScrollView, Sheet, Text, XStack, YStack } from '@/ui';
import { PressableIcon } from '@/ui/pressable';

import { SectionCard } from './section-card';

interface Props {
  emailTargets: EmailTarget[];
  /** Takes the address away. */
  onPress: (index: number) => void;
}

/** Who gets the report. */
export function EmailTargets({ emailTargets, onPress }: Props) {
  const { LL } = useI18nContext();
  return (
    <ScrollView mah={160} borderWidth={1} br="$tw2" boc="$neutralGray300" nestedScrollEnabled>
      <XStack flexWrap="wrap" gap="$tw2" p="$tw3">
        <XStack px="$tw2" py="$tw1.5" br="$tw1" bg="$primary50">
          <Text caption>{LL.questionnaire.summary.supervisorDefault()}</Text>
        </XStack>
        {emailTargets.map(({ email }, index) => (
          <XStack key={index} ai="center" pl="$tw2" br="$tw1" bg="$primary50" maw="100%">
            <Text caption fs={1} numberOfLines={1}>
              {email}
            </Text>
            <PressableIcon p="$tw2" aria-label={`${LL.common.delete()}: ${email}`} onPress={() => onPress(index)}>
              <X size={14} color={color.neutralGray800} />
            </PressableIcon>
          </XStack>
        ))}
      </XStack>
    </ScrollView>
  );
}

interface SheetProps {
  isOpen: boolean;
  onSave: (email: string) => void;
  onClose: () => void;
}

export function AddEmailSheet({ isOpen, onSave, onClose }: SheetProps) {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.summary;
  const { bottom } = useSafeAreaInsets();
  return (
    <Sheet
      modal
      moveOnKeyboardChange
      dismissOnSnapToBottom
      unmountChildrenWhenHidden
      snapPoints={[40]}
      open={isOpen}
      onOpenChange={(isOpen: boolean) => isOpen || onClose()}
    >
      <Sheet.Overlay />
      <Sheet.Frame pb={bottom}>
        <Sheet.Header>
          <Sheet.Title>{texts.addEmail()}</Sheet.Title>
          <Sheet.CloseButton />
        </Sheet.Header>
        <EmailForm onSave={onSave} />
      </Sheet.Frame>
    </Sheet>
  );
}

function EmailForm({ onSave }: Pick<SheetProps, 'onSave'>) {
  const { LL } = useI18nContext();
  const [text, setText] = useState('');
  const [isWrong, setIsWrong] = useState(false);
  const email = text.trim();
  const save = () => {
    if (isEmailAddress(email)) onSave(email);
    else setIsWrong(email !== '');
  };
  const change = (next: string) => {
    setText(next);
    setIsWrong(false);
  };
  return (
    <YStack px="$tw4" gap="$tw4" w="100%" maw="$form" als="center">
      <YStack gap="$tw1">
        <Input
          autoFocus
          aria-label={LL.questionnaire.summary.inputEmail()}
          placeholder={LL.questionnaire.summary.inputEmail()}
          keyboardType="email-address"
          autoCapitalize="none"
          autoComplete="email"
          error={isWrong}
          value={text}
          onChangeText={change}
          onSubmitEditing={save}
        />
        <Text color="$indicatorred" aria-live="polite">
          {isWrong && LL.validation.invalidEmail()}
        </Text>
      </YStack>
      <Button disabled={!email} onPress={save}>
        {LL.common.save()}
      </Button>
    </YStack>
  );
}

interface SectionProps {
  emailTargets: EmailTarget[];
  onAdd: (email: string) => void;
  onRemove: (index: number) => void;
}

/** Who gets the report, with the way to add somebody. */
export function EmailSection({ emailTargets, onAdd, onRemove }: SectionProps) {
  const texts = useI18nContext().LL.questionnaire.summary;
  const [isAdding, setIsAdding] = useState(false);
  return (
    <SectionCard>
      <XStack ai="center" jc="space-between" gap="$tw2">
        <Text bold fs={1}>
          {texts.sendEmailTo()}
        </Text>
        <Button variant="link" px={0} icon={<Plus size={18} color={color.primary} />} onPress={() => setIsAdding(true)}>
          {texts.addEmail()}
        </Button>
      </XStack>
      <EmailTargets emailTargets={emailTargets} onPress={onRemove} />
      <AddEmailSheet
        isOpen={isAdding}
        onClose={() => setIsAdding(false)}
        onSave={(email) => {
          onAdd(email);
          setIsAdding(false);
        }}
      />
    </SectionCard>
  );
}
