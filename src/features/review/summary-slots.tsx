/*
 * Lays out the selfies and signatures of a report side by side in one card, a column for each
 * sort. The entries are the complete props of their cards, so this component only spreads them and
 * knows nothing of how a slot gets filled.
 */
import { type ComponentProps } from 'react';

import { Text, YStack } from '@/ui';

import { useReviewTexts } from './review-texts';
import { SectionCard } from './section-card';
import { SelfieSignatureCard } from './selfie-signature-card';
import { SignatureCard } from './signature-card';

interface Props extends Pick<ComponentProps<typeof SectionCard>, 'onLayout'> {
  selfies: ComponentProps<typeof SelfieSignatureCard>[];
  signatures: ComponentProps<typeof SignatureCard>[];
}

/** Where selfies and signatures go, if the schedule asks for any. */
export function SummarySlots({ selfies, signatures, onLayout }: Props) {
  const { texts } = useReviewTexts();
  // With no slots there is no card at all, and onLayout is then not called: a caller mustn't wait
  // for it.
  if (selfies.length + signatures.length === 0) return null;
  // A slot is known by its place, so the index serves as key; the order has to stay the same
  // between renders.
  return (
    <SectionCard fd="row" gap="$tw4" onLayout={onLayout}>
      {selfies.length > 0 && (
        <YStack gap="$tw2">
          <Text bold>{texts.selfie()}</Text>
          {selfies.map((selfie, index) => (
            <SelfieSignatureCard key={index} {...selfie} />
          ))}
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
