/*
 * Shows a stock audit once more before it is submitted, with low stock, selfies, signatures and
 * emails. The screen takes the report's ID from the address and puts the audit's provider around
 * Review, which reads everything else through hooks. A single submission object connects the
 * button at the bottom with the dialog about unfit files.
 */
import { useFieldValue } from '@/audits/answering/use-entry-form';
import { listLowStock } from '@/domain/stock-counts';
import { type SKUDetail } from '@/domain/stock-report';
import { useInventoryAddress } from '@/features/inventory/inventory-address';
import { LowStockList } from '@/features/inventory/low-stock-list';
import { StockAuditProvider, useIsUnanswered, useStockAudit } from '@/features/inventory/stock-audit-provider';
import { EmailSection } from '@/features/review/email-targets';
import { ReviewKind } from '@/features/review/review-texts';
import { SummaryHeading } from '@/features/review/summary-heading';
import { SummarySlots } from '@/features/review/summary-slots';
import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { Alert, Screen, ScreenHeader, ScrollView, View, YStack } from '@/ui';

import { SubmitButton } from './submit-button';
import { UnfitFilesDialog } from './unfit-files-dialog';
import { useReviewEntries } from './use-review-entries';
import { useStockSubmission } from './use-stock-submission';

/** The last look at a stock audit, and what is added at its end. */
export function InventoryReviewScreen() {
  const { reportID } = useInventoryAddress();
  return (
    <Screen bg="$neutralGray50">
      <StockAuditProvider reportID={reportID}>
        <ReviewKind value="stock">
          <Review />
        </ReviewKind>
      </StockAuditProvider>
    </Screen>
  );
}

/**
 * Separate from the screen because useStockAudit and the other audit hooks need the provider,
 * which has to be above the component that calls them.
 */
function Review() {
  const { LL } = useI18nContext();
  const { back } = useRouter();
  const { siteName, scheduleName } = useInventoryAddress();
  const { report } = useStockAudit();
  // Worked out from the counts in the form, not from a stored result, and an absent field gives an
  // empty list. Its length serves as the total below, so the number and the sheet agree here.
  const lowStockSkus = listLowStock(useFieldValue<SKUDetail[]>(['skuDetails']) ?? []);
  const { selfies, signatures, emails } = useReviewEntries();
  // Called once and handed to both the button and the dialog. A call in each of them would give
  // two separate sets of hook state, and the dialog couldn't follow what the button started.
  const submission = useStockSubmission();
  // The warning and the button stand outside the scroll view, so they stay in view however long
  // the summary is. useIsUnanswered is called within the markup, but as the left side of its
  // condition, so it runs in each render as a hook must.
  return (
    <>
      <ScreenHeader>
        <ScreenHeader.BackButton testID="inventory-audit-back-btn" onPress={back} />
        <ScreenHeader.Title>{LL.common.review()}</ScreenHeader.Title>
      </ScreenHeader>
      <ScrollView f={1} contentContainerStyle={{ paddingVertical: 16, gap: 16 }} keyboardShouldPersistTaps="handled">
        <SummaryHeading siteName={siteName} auditName={scheduleName} startDateTime={report.checkInAt ?? undefined} />
        {lowStockSkus.length > 0 && (
          <View px="$tw4">
            <LowStockList
              title={LL.inventory.payoff.lowStockItems()}
              total={lowStockSkus.length}
              lowStockSkus={lowStockSkus}
            />
          </View>
        )}
        <SummarySlots selfies={selfies} signatures={signatures} />
        <EmailSection {...emails} />
      </ScrollView>
      <YStack px="$tw4" py="$tw3" gap="$tw3" bg="$shade0" borderTopWidth={1} boc="$neutralGray200">
        {useIsUnanswered(report.reportID) && (
          <Alert variant="warning" role="status">
            <Alert.Icon />
            <Alert.Text>{LL.inventory.review.errors.submitAgain()}</Alert.Text>
          </Alert>
        )}
        <SubmitButton submission={submission} />
      </YStack>
      <UnfitFilesDialog submission={submission} />
    </>
  );
}
