/*
 * Lays out one card with the selfie on the left and the signatures beside it. The report says
 * which slots exist, and the entries say which of them are in error and what a press does. A slot
 * is thus an item of the report's lists, even when nothing has been signed yet.
 */
import { type CachedReport } from '@/audits/reports/cached-report';
import { SectionCard } from '@/features/review/section-card';
import { SelfieSignatureCard } from '@/features/review/selfie-signature-card';
import { SignatureCard } from '@/features/review/signature-card';
import { useI18nContext } from '@/i18n/i18n-context';
import { Text, YStack } from '@/ui';

import { type useSummaryEntries } from './use-summary-entries';

interface Props {
  report: CachedReport;
  entries: ReturnType<typeof useSummaryEntries>;
}

/** Where the selfie and the signatures go, if the schedule asks for any. */
export function SummarySlots({ report, entries }: Props) {
  const texts = useI18nContext().LL.questionnaire.summary;
  const signatures = report.signatures ?? [];
  // Just the first selfie has a slot; further ones in the list are not shown.
  const selfie = report.selfieSignatures?.[0];
  // Without this the card would be drawn with nothing in it. A selfie alone, or one signature
  // alone, is enough to show it.
  if (!selfie && signatures.length === 0) return null;
  return (
    <SectionCard fd="row" gap="$tw4">
      {selfie && (
        <YStack gap="$tw2">
          <Text bold>{texts.selfie()}</Text>
          <SelfieSignatureCard {...selfie} isError={entries.hasSelfieError} onPress={entries.onPressSelfie} />
        </YStack>
      )}
      {signatures.length > 0 && (
        <YStack f={1} miw={0} gap="$tw2">
          <Text bold>{texts.signature()}</Text>
          {signatures.map((signature, index) => (
            <SignatureCard
              key={index}
              {...signature}
              isError={entries.hasSignatureError(index)}
              onPress={() => entries.onPressSignature(index)}
              onRemove={() => entries.onRemoveSignature(index)}
            />
          ))}
        </YStack>
      )}
    </SectionCard>
  );
}
