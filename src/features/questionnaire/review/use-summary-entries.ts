import { fieldKey } from '@/audits/answering/entry-form';
import { useFieldErrors } from '@/audits/answering/use-entry-form';
import { getReportFolder } from '@/audits/attachments/attachment-names';
import { isMissing } from '@/audits/attachments/missing-files';
import { type CachedReport } from '@/audits/reports/cached-report';
import { useReportAddress } from '@/features/questionnaire/report-address';
import { useOpenReport } from '@/features/questionnaire/report-provider';
import { useSlots } from '@/features/review/use-slots';

/** What a person adds to a report at its end: a selfie, signatures and addresses. Each is on the phone at once. */
export function useSummaryEntries() {
  const { siteID } = useReportAddress();
  const report = useOpenReport();
  const { form } = report;

  const change = (getPatch: (report: CachedReport) => Partial<CachedReport>) =>
    form.replaceValues({ ...form.getValues(), ...getPatch(form.getValues()) });

  const { enter, ...slots } = useSlots({
    pathname: '/questionnaire/summary',
    report,
    getFolder: () => getReportFolder(siteID, report.id),
    getSignature: (index) => form.getValues().signatures?.[index],
    setSignature: (index, slot) =>
      change(({ signatures = [] }) => ({ signatures: signatures.map((other, at) => (at === index ? slot : other)) })),
    setSelfie: (_, path) =>
      change(({ selfieSignatures }) => ({
        selfieSignatures: [{ title: selfieSignatures?.[0]?.title ?? '', path }],
      })),
  });

  const errors = useFieldErrors();
  /** Its file is gone, or the last check found it empty and it still is. */
  const hasError = (slots: 'selfieSignatures' | 'signatures', index: number) => {
    const { missingFiles, [slots]: all } = form.getValues();
    const path = all?.[index]?.path;
    return path ? isMissing(missingFiles, path) : fieldKey([slots, index, 'path']) in errors;
  };

  return {
    ...slots,
    hasSelfieError: hasError('selfieSignatures', 0),
    hasSignatureError: (index: number) => hasError('signatures', index),
    handleAddEmail: (email: string) =>
      enter(() =>
        change(({ emailTargets }) => ({
          emailTargets: [...(emailTargets ?? []), { email, enabled: true, setByAdmin: false, status: 'unsent' }],
        })),
      ),
    handleRemoveEmail: (index: number) =>
      enter(() => change(({ emailTargets }) => ({ emailTargets: emailTargets?.filter((_, at) => at !== index) }))),
  };
}
