import Plus from 'lucide-react-native/icons/plus';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';

import { isEmailAddress } from '@/domain/email-address';
import { type EmailTarget } from '@/domain/email-target';
import { useI18nContext } from '@/i18n/i18n-context';
import { Button, color, Input, ScrollView, Text, XStack, YStack } from '@/ui';
import { PressableIcon } from '@/ui/pressable';
import { TitledSheet } from '@/ui/titled-sheet';

import { useReviewTexts } from './review-texts';
import { SectionCard } from './section-card';

interface Props {
  emailTargets: EmailTarget[];
  /** So many at the beginning can't be taken away. */
  fixedCount?: number;
  /** Takes the address away. */
  onPress: (index: number) => void;
}

/** Who gets the report. */
export function EmailTargets({ emailTargets, fixedCount = 0, onPress }: Props) {
  const { LL } = useI18nContext();
  const { texts } = useReviewTexts();
  return (
    <ScrollView mah={160} borderWidth={1} br="$tw2" boc="$neutralGray300" nestedScrollEnabled>
      <XStack flexWrap="wrap" gap="$tw2" p="$tw3">
        <XStack px="$tw2" py="$tw1.5" br="$tw1" bg="$primary50">
          <Text caption>{texts.supervisorDefault()}</Text>
        </XStack>
        {emailTargets.map(({ email }, index) => (
          <XStack key={index} ai="center" px="$tw2" br="$tw1" bg="$primary50" maw="100%" mih={30}>
            <Text caption fs={1} numberOfLines={1}>
              {email}
            </Text>
            {index >= fixedCount && (
              <PressableIcon
                p="$tw2"
                mr={-8}
                aria-label={`${LL.common.delete()}: ${email}`}
                onPress={() => onPress(index)}
              >
                <X size={14} color={color.neutralGray800} />
              </PressableIcon>
            )}
          </XStack>
        ))}
      </XStack>
    </ScrollView>
  );
}

interface FormProps {
  /** Why this address isn't taken, though it is one. */
  getRefusal?: (email: string) => string | undefined;
  onSave: (email: string) => void;
}

interface SheetProps extends FormProps {
  isOpen: boolean;
  onClose: () => void;
}

export function AddEmailSheet({ isOpen, onClose, ...form }: SheetProps) {
  const { texts } = useReviewTexts();
  return (
    <TitledSheet title={texts.addEmail()} isOpen={isOpen} onClose={onClose} height={40} isPullable>
      <EmailForm label={texts.inputEmail()} {...form} />
    </TitledSheet>
  );
}

function EmailForm({ label, getRefusal, onSave }: FormProps & { label: string }) {
  const { LL } = useI18nContext();
  const [text, setText] = useState('');
  const [refusal, setRefusal] = useState<string>();
  const email = text.trim();
  const save = () => {
    if (!email) return;
    const next = isEmailAddress(email) ? getRefusal?.(email) : LL.validation.invalidEmail();
    setRefusal(next);
    if (!next) onSave(email);
  };
  const change = (next: string) => {
    setText(next);
    setRefusal(undefined);
  };
  return (
    <YStack px="$tw4" gap="$tw4" w="100%" maw="$form" als="center">
      <YStack gap="$tw1">
        <Input
          autoFocus
          aria-label={label}
          placeholder={label}
          keyboardType="email-address"
          autoCapitalize="none"
          autoComplete="email"
          error={refusal !== undefined}
          value={text}
          onChangeText={change}
          onSubmitEditing={save}
        />
        <Text color="$indicatorred" aria-live="polite">
          {refusal}
        </Text>
      </YStack>
      <Button disabled={!email} onPress={save}>
        {LL.common.save()}
      </Button>
    </YStack>
  );
}

interface SectionProps extends Pick<Props, 'emailTargets' | 'fixedCount'>, Pick<FormProps, 'getRefusal'> {
  onAdd: (email: string) => void;
  onRemove: (index: number) => void;
}

/** Who gets the report, with the way to add somebody. */
export function EmailSection({ emailTargets, fixedCount, getRefusal, onAdd, onRemove }: SectionProps) {
  const { texts } = useReviewTexts();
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
      <EmailTargets emailTargets={emailTargets} fixedCount={fixedCount} onPress={onRemove} />
      <AddEmailSheet
        isOpen={isAdding}
        getRefusal={getRefusal}
        onClose={() => setIsAdding(false)}
        onSave={(email) => {
          onAdd(email);
          setIsAdding(false);
        }}
      />
    </SectionCard>
  );
}
