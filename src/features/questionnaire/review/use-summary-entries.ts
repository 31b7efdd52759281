import { fieldKey } from '@/audits/answering/entry-form';
import { useFieldErrors } from '@/audits/answering/use-entry-form';
import { getReportFolder } from '@/audits/attachments/attachment-names';
import { isMissing } from '@/audits/attachments/missing-files';
import { type CachedReport } from '@/audits/reports/cached-report';
import { type Signature } from '@/domain/signatures';
import { useReportAddress } from '@/features/questionnaire/report-address';
import { useOpenReport } from '@/features/questionnaire/report-provider';
import { keepSignature, type SignatureResult, useSignatureResult } from '@/features/review/signature-result';
import { useI18nContext } from '@/i18n/i18n-context';
import { files } from '@/platform/files';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { cameraHref, type Capture, useCapture } from '@/services/files/capture-result';
import { processFile } from '@/services/files/local-files';
import { useRouter } from '@/services/navigation/use-router';
import { useToastController } from '@/ui';

const REQUESTER = 'questionnaire-summary';
const emptySlot: Signature = { isSigned: false, name: '', position: '', path: '' };

/** What a person adds to a report at its end: a selfie, signatures and addresses. Each is on the phone at once. */
export function useSummaryEntries() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const { push } = useRouter();
  const { siteID } = useReportAddress();
  const report = useOpenReport();

  const tellFailure = () => toast.show(LL.errors.notStored(), { message: LL.errors.freeSpace(), preset: 'error' });

  const change = async (getPatch: (report: CachedReport) => Partial<CachedReport>) => {
    const { form } = report;
    form.replaceValues({ ...form.getValues(), ...getPatch(form.getValues()) });
    // It reports its failures.
    await report.store().catch(tellFailure);
  };

  /** When the file can't be stored, the slot stays as it was, and the person knows. A submission waits for the end. */
  const enterFile = async (
    uri: string,
    put: (folder: string) => Promise<string>,
    enter: (path: string) => Promise<void>,
  ) => {
    const endArrival = report.files.expectFile({ uri, kind: 'photos' });
    try {
      await enter(await put(getReportFolder(siteID, report.id)));
    } catch (error) {
      observabilitySentry.logError(error);
      tellFailure();
    } finally {
      endArrival();
    }
  };

  const handleUseSelfie = async ({ uri }: Capture) => {
    const put = (folderPath: string) => processFile({ uri, folderPath });
    await enterFile(uri, put, (path) =>
      change(({ selfieSignatures }) => ({
        selfieSignatures: [{ title: selfieSignatures?.[0]?.title ?? '', path }],
      })),
    );
    files.discard(uri);
  };
  useCapture(REQUESTER, handleUseSelfie);

  const changeSignature = (index: number, slot: Signature) =>
    change(({ signatures = [] }) => ({ signatures: signatures.map((other, at) => (at === index ? slot : other)) }));

  const handleUseSignature = ({ index, ...result }: SignatureResult) =>
    enterFile(
      result.path,
      (folder) => keepSignature({ index, ...result }, folder),
      (path) => changeSignature(index, { ...result, path }),
    );
  useSignatureResult(handleUseSignature);

  const errors = useFieldErrors();
  /** Its file is gone, or the last check found it empty and it still is. */
  const hasError = (slots: 'selfieSignatures' | 'signatures', index: number) => {
    const { missingFiles, [slots]: all } = report.form.getValues();
    const path = all?.[index]?.path;
    return path ? isMissing(missingFiles, path) : fieldKey([slots, index, 'path']) in errors;
  };

  return {
    hasSelfieError: hasError('selfieSignatures', 0),
    hasSignatureError: (index: number) => hasError('signatures', index),
    onPressSelfie: () => push(cameraHref({ requester: REQUESTER, mode: 'photo', side: 'front', isSelfie: true })),
    onPressSignature: (index: number) => {
      const { name, position, path } = report.form.getValues().signatures?.[index] ?? emptySlot;
      push({ pathname: '/questionnaire/signature', query: { index, name, position, path } });
    },
    onRemoveSignature: (index: number) => void changeSignature(index, emptySlot),
    handleAddEmail: (email: string) =>
      void change(({ emailTargets }) => ({
        emailTargets: [...(emailTargets ?? []), { email, enabled: true, setByAdmin: false, status: 'unsent' }],
      })),
    handleRemoveEmail: (index: number) =>
      void change(({ emailTargets }) => ({ emailTargets: emailTargets?.filter((_, at) => at !== index) })),
  };
}
