import { type PrimitiveAtom, useAtom } from 'jotai';
import MailCheck from 'lucide-react-native/icons/mail-check';
import { useEffect } from 'react';
import { Keyboard } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import { type Motion } from '@/platform/contracts';
import { useRouter } from '@/services/navigation/use-router';
import { AlertDialog, Button, H3, Paragraph } from '@/ui';
import { WavingSign } from '@/ui/waving-sign';

/** The letter leaves, once in each turn. */
const hop: Motion = (moment) => ({ y: moment < 0.15 ? -8 * Math.sin((Math.PI * moment) / 0.15) : 0 });

interface Props {
  isVisibleAtom: PrimitiveAtom<boolean>;
  title: string;
  description1: string;
  description2: string;
}

/** Tells where to look for the link, and leads back to the login. */
export function EmailSentDialog({ isVisibleAtom, title, description1, description2 }: Props) {
  const { LL } = useI18nContext();
  const { push } = useRouter();
  const [isVisible, setIsVisible] = useAtom(isVisibleAtom);

  useEffect(() => {
    // It would cover the dialog's button.
    if (isVisible) Keyboard.dismiss();
  }, [isVisible]);

  const goToLogin = () => {
    setIsVisible(false);
    push('/login');
  };

  return (
    <AlertDialog open={isVisible} onOpenChange={setIsVisible}>
      <AlertDialog.Portal>
        <AlertDialog.Overlay />
        <AlertDialog.Content ai="center" gap="$tw4" maw={400}>
          <AlertDialog.Title asChild lineHeight={28}>
            <H3 ta="center">{title}</H3>
          </AlertDialog.Title>
          <WavingSign icon={MailCheck} size={128} ground="white" motion={hop} />
          <AlertDialog.Description textAlign="center">{description1}</AlertDialog.Description>
          <Paragraph ta="center">{description2}</Paragraph>
          <Button als="stretch" onPress={goToLogin}>
            {LL.common.ok()}
          </Button>
        </AlertDialog.Content>
      </AlertDialog.Portal>
    </AlertDialog>
  );
}
