import { type ComponentProps } from 'react';

import { Text, YStack } from '@/ui';

import { useReviewTexts } from './review-texts';
import { SectionCard } from './section-card';
import { SelfieSignatureCard } from './selfie-signature-card';
import { SignatureCard } from './signature-card';

interface Props extends Pick<ComponentProps<typeof SectionCard>, 'onLayout'> {
  selfie?: ComponentProps<typeof SelfieSignatureCard>;
  signatures: ComponentProps<typeof SignatureCard>[];
}

/** Where the selfie and the signatures go, if the schedule asks for any. */
export function SummarySlots({ selfie, signatures, onLayout }: Props) {
  const { texts } = useReviewTexts();
  if (!selfie && signatures.length === 0) return null;
  return (
    <SectionCard fd="row" gap="$tw4" onLayout={onLayout}>
      {selfie && (
        <YStack gap="$tw2">
          <Text bold>{texts.selfie()}</Text>
          <SelfieSignatureCard {...selfie} />
        </YStack>
      )}
      {signatures.length > 0 && (
        <YStack f={1} miw={0} gap="$tw2">
          <Text bold>{texts.signature()}</Text>
          {signatures.map((signature, index) => (
            <SignatureCard key={index} {...signature} />
          ))}
        </YStack>
      )}
    </SectionCard>
  );
}
