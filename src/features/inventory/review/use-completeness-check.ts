/*
 * Checks on demand that each signature and selfie slot of the audit has an attachment. The
 * returned function reads the form when it is called, gives each empty slot an error under its
 * field key and shows a single toast if there are any. The review entries look up the same keys to
 * mark their slots.
 */
import { type FieldErrors, fieldKey } from '@/audits/answering/entry-form';
import { useStockAudit } from '@/features/inventory/stock-audit-provider';
import { useI18nContext } from '@/i18n/i18n-context';
import { useToastController } from '@/ui';

/** Whether all slots are filled. Otherwise the person is told which are not, here and at their places. */
export function useCompletenessCheck(): () => boolean {
  const texts = useI18nContext().LL.inventory.review.errors;
  const toast = useToastController();
  const { form } = useStockAudit();
  return () => {
    const listEmpty = (slots: 'signatures' | 'selfieSignatures') =>
      form.getValues()[slots].flatMap(({ attachmentID }, place) => {
        const error = { type: 'required', message: texts.signatureRequired() };
        return attachmentID.trim() ? [] : [[fieldKey([slots, place, 'attachmentID']), error] as const];
      });
    const unsigned = listEmpty('signatures');
    const selfies = listEmpty('selfieSignatures');
    // Comes before the early return, so a complete form hands over an empty record as well.
    form.setErrors(Object.fromEntries([...unsigned, ...selfies]) as FieldErrors);
    if (unsigned.length + selfies.length === 0) return true;
    // Signatures go first: with two signatures and one selfie empty, three slots get an error but
    // the toast speaks of signatures.
    const [title, message] = unsigned.length
      ? [texts.signatureRequiredTitle(), texts.signatureRequired()]
      : [texts.selfieSignatureRequiredTitle(), texts.selfieSignatureRequired()];
    toast.show(title, { message, preset: 'error' });
    return false;
  };
}
