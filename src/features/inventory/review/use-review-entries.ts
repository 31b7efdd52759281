/*
 * Binds the form's selfies, signatures and email targets to what the review screen shows and lets
 * people press. The lists are read through field hooks and written back with `form.setValue`.
 * Selfies and signatures go by way of `useSlots`, which gets the getters and setters it needs,
 * while changes of email targets are wrapped in its `enter` directly. The form says `attachmentID`
 * where the slots say `path`, and this hook translates in both directions.
 */
import { fieldKey } from '@/audits/answering/entry-form';
import { useFieldErrors, useFieldValue } from '@/audits/answering/use-entry-form';
import { getStockFolder } from '@/audits/stock/open-stock-audit';
import { type StockEntries } from '@/audits/stock/stock-work';
import { useStockAudit } from '@/features/inventory/stock-audit-provider';
import { useSlots } from '@/features/review/use-slots';
import { useI18nContext } from '@/i18n/i18n-context';

type Slots = 'selfieSignatures' | 'signatures';

/** What a person adds to a stock audit at its end: selfies, signatures and addresses. Each is on the phone at once. */
export function useReviewEntries() {
  const { LL } = useI18nContext();
  const audit = useStockAudit();
  const { form } = audit;
  const signatures = useFieldValue<StockEntries['signatures']>(['signatures']) ?? [];
  const selfies = useFieldValue<StockEntries['selfieSignatures']>(['selfieSignatures']) ?? [];
  const emailTargets = useFieldValue<StockEntries['emailTargets']>(['emailTargets']) ?? [];

  const { enter, onPressSelfie, onPressSignature, onRemoveSignature } = useSlots({
    pathname: '/inventory/review',
    report: audit,
    getFolder: () => getStockFolder(audit.id),
    getSignature: (index) => {
      // Taken from the form at the time of the call, as the list of this render may be older by
      // then.
      const slot = form.getValues().signatures[index];
      return slot && { ...slot, path: slot.attachmentID };
    },
    setSignature: (index, { path: attachmentID, ...signature }) =>
      form.setValue(['signatures', index], { ...signature, attachmentID }),
    setSelfie: (index, path) => form.setValue(['selfieSignatures', index, 'attachmentID'], path),
  });

  const errors = useFieldErrors();
  // Needs both an empty path and a recorded error: an untouched slot isn't marked before the first
  // check, and a filled one loses its mark even if the error is still recorded.
  const isMissed = (slots: Slots, index: number, path: string) =>
    !path && fieldKey([slots, index, 'attachmentID']) in errors;

  return {
    selfies: selfies.map(({ title, attachmentID: path }, index) => ({
      title: title || LL.inventory.review.selfie(),
      path,
      isError: isMissed('selfieSignatures', index, path),
      onPress: () => onPressSelfie(index),
    })),
    signatures: signatures.map(({ attachmentID: path, ...signature }, index) => ({
      ...signature,
      path,
      isError: isMissed('signatures', index, path),
      onPress: () => onPressSignature(index),
      onRemove: () => onRemoveSignature(index),
    })),
    emails: {
      emailTargets,
      getRefusal: (email: string) => {
        // Case doesn't count, nor do blanks around a stored entry: a stored "AB " refuses "ab".
        // The new `email` is compared without trimming.
        const isKnown = emailTargets.some((one) => one.email.trim().toLowerCase() === email.toLowerCase());
        return isKnown ? LL.inventory.review.errors.emailAlreadyExists() : undefined;
      },
      onAdd: (email: string) => {
        const target = { email, enabled: true, setByAdmin: false, status: 'unsent' };
        // Builds a new list instead of pushing, which would change the form's value behind its
        // back.
        enter(() => form.setValue(['emailTargets'], [...emailTargets, target]));
      },
      // Goes by place and not by text, so of two equal entries only the pressed one is removed.
      onRemove: (index: number) =>
        enter(() =>
          form.setValue(
            ['emailTargets'],
            emailTargets.filter((_, at) => at !== index),
          ),
        ),
    },
  };
}
