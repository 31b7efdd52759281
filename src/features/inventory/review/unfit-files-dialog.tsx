/*
 * Shows the files that stopped a submission, each with a name and a reason, and offers the ways
 * on. The dialog is open exactly while `submission.unfit` has entries, so closing it means calling
 * `forgetUnfit`. Going on without the files is offered only if all of them pass `isOfProduct`.
 * Fixing leads to the first product concerned, or stays on this screen while a signature or selfie
 * is missing.
 */
import { isOfProduct, type StockFile, type UnfitFile } from '@/audits/stock/stock-files';
import { useInventoryAddress } from '@/features/inventory/inventory-address';
import { useStockAudit } from '@/features/inventory/stock-audit-provider';
import { useI18nContext } from '@/i18n/i18n-context';
import { returnTo } from '@/services/navigation/open-screen';
import { rootStateStore } from '@/services/stores/root-state-store';
import { Button, ScrollView, Text, XStack, YStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

import { useCompletenessCheck } from './use-completeness-check';
import { type Submission } from './use-stock-submission';

/** Gives the name of a product, or of whoever signed. */
function useNameOf() {
  const { review } = useI18nContext().LL.inventory;
  const { skuDetails, signatures, selfieSignatures } = useStockAudit().form.getValues();
  // `place` is an index into the form list that belongs to the file's kind; kinds other than the
  // two handled first are looked up among the products.
  return ({ kind, place }: StockFile): string => {
    if (kind === 'signatures') return signatures[place]?.name || review.signature();
    if (kind === 'selfieSignatures') return selfieSignatures[place]?.title || review.selfie();
    const { name = '', skuID } = skuDetails[place] ?? {};
    // Name "Milk" with ID "A1" gives "Milk (A1)". Without an ID the brackets go too, and without a
    // name the text for an unknown product stands in.
    return [name || review.unknownSku(), skuID && `(${skuID})`].filter(Boolean).join(' ');
  };
}

/** Lists files that can't be submitted. Without a photo or video the audit may go; a signature is made again. */
export function UnfitFilesDialog({ submission }: { submission: Submission }) {
  const { LL } = useI18nContext();
  const texts = LL.inventory.review;
  const audit = useStockAudit();
  const { siteName, scheduleName } = useInventoryAddress();
  const nameOf = useNameOf();
  const isComplete = useCompletenessCheck();
  const { unfit = [], forgetUnfit, submit } = submission;
  const reasons = texts.attachmentValidation;
  const missingText = {
    photos: reasons.photoFileMissing,
    videos: reasons.videoFileMissing,
    signatures: reasons.signatureFileMissing,
    selfieSignatures: reasons.selfieSignatureFileMissing,
  };
  const reasonOf = (file: UnfitFile) => {
    if (file.reason === 'refused') return reasons.fileRefused();
    // A refusal has been dealt with before this. Only a product's file can be reported as being
    // elsewhere; signatures and selfies get the missing text of their kind.
    return isOfProduct(file) && audit.isElsewhere(file.path) ? reasons.fileElsewhere() : missingText[file.kind]();
  };
  // Also true for an empty list, but then the dialog is closed.
  const canGoWithout = unfit.every(isOfProduct);
  const { someAttachmentsHaveIssues, reviewDetailsBelow } = texts.attachmentErrorDetails;
  // The second part is `false` when a signature or selfie is among the files, and is filtered out
  // before the parts are joined.
  const explanation = [someAttachmentsHaveIssues({ count: unfit.length }), canGoWithout && reviewDetailsBelow()];

  const fix = () => {
    // Closes the dialog first, so that the errors and the toast of the completeness check can be
    // seen. The `unfit` of this render still holds the files for the search that follows.
    forgetUnfit();
    const ofProduct = unfit.find(isOfProduct);
    // Whoever signs again does so here.
    if (!isComplete() || !ofProduct) return;
    const { ID = '' } = audit.form.getValues().skuDetails[ofProduct.place] ?? {};
    // Set before the screen changes, so that the product is already known when the audit is shown.
    rootStateStore.set(audit.soughtProductAtom, ID);
    returnTo({ pathname: '/inventory/audit', query: { draftReportID: audit.id, siteName, scheduleName } });
  };
  return (
    <WarningDialog
      open={unfit.length > 0}
      onOpenChange={forgetUnfit}
      title={texts.attachmentIssuesFound()}
      description={explanation.filter(Boolean).join(' ')}
    >
      <ScrollView nestedScrollEnabled mah={200} borderWidth={1} br="$tw2" boc="$neutralGray300">
        {unfit.map((file) => (
          <YStack key={`${file.kind} ${file.path}`} px="$tw3" py="$tw2">
            <Text bold ta="left">
              {nameOf(file)}
            </Text>
            <Text caption red ta="left">
              {reasonOf(file)}
            </Text>
          </YStack>
        ))}
      </ScrollView>
      <XStack jc="flex-end" gap="$tw3" flexWrap="wrap">
        {canGoWithout && (
          <Button variant="outlined" onPress={() => submit(true)}>
            {texts.forceSubmit()}
          </Button>
        )}
        <Button onPress={fix}>{texts.fixIssues()}</Button>
      </XStack>
    </WarningDialog>
  );
}
