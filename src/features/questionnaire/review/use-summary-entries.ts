import { useAtom } from 'jotai';

import { getReportFolder } from '@/audits/attachments/attachment-names';
import {
  selfieSignatureAttachmentErrorsByIndexAtom,
  signatureAttachmentErrorsByIndexAtom,
} from '@/audits/attachments/attachment-state';
import { reportService } from '@/audits/reports/report-service';
import { type Signature } from '@/domain/signatures';
import { useReportAddress } from '@/features/questionnaire/report-address';
import { keepSignature, type SignatureResult, useSignatureResult } from '@/features/review/signature-result';
import { useI18nContext } from '@/i18n/i18n-context';
import { files } from '@/platform/files';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { cameraHref, type Capture, useCapture } from '@/services/files/capture-result';
import { processFile } from '@/services/files/local-files';
import { useRouter } from '@/services/navigation/use-router';
import { useToastController } from '@/ui';

import { type useReportOnPhone } from './report-on-phone';

const REQUESTER = 'questionnaire-summary';
const emptySlot: Signature = { isSigned: false, name: '', position: '', path: '' };

const without = <Errors>(errors: Record<number, Errors>, index: number) =>
  Object.fromEntries(Object.entries(errors).filter(([position]) => Number(position) !== index));

/** What a person adds to a report at its end: a selfie, signatures and addresses. Each is on the phone at once. */
export function useSummaryEntries({ report, change }: ReturnType<typeof useReportOnPhone>) {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const { push } = useRouter();
  const { siteID, firebaseReportID } = useReportAddress();
  const [selfieErrors, setSelfieErrors] = useAtom(selfieSignatureAttachmentErrorsByIndexAtom);
  const [signatureErrors, setSignatureErrors] = useAtom(signatureAttachmentErrorsByIndexAtom);

  /** Gives nothing when the file can't be stored. The slot then stays as it was, and the person knows. */
  const store = async (put: (folder: string) => Promise<string>) => {
    try {
      return await put(getReportFolder(siteID, reportService.getPresentID(firebaseReportID)));
    } catch (error) {
      observabilitySentry.logError(error);
      toast.show(LL.errors.notStored(), { message: LL.errors.freeSpace(), preset: 'error' });
      return undefined;
    }
  };

  const handleUseSelfie = async ({ uri }: Capture) => {
    const path = await store((folderPath) => processFile({ uri, folderPath }));
    files.discard(uri);
    if (!path) return;
    await change(({ selfieSignatures }) => ({
      selfieSignatures: [{ title: selfieSignatures?.[0]?.title ?? '', path }],
    }));
    setSelfieErrors((errors) => without(errors, 0));
  };
  useCapture(REQUESTER, handleUseSelfie);

  const changeSignature = (index: number, slot: Signature) =>
    change(({ signatures = [] }) => ({ signatures: signatures.map((other, at) => (at === index ? slot : other)) }));

  const handleUseSignature = async ({ index, ...result }: SignatureResult) => {
    const path = await store((folder) => keepSignature({ index, ...result }, folder));
    if (!path) return;
    await changeSignature(index, { ...result, path });
    setSignatureErrors((errors) => without(errors, index));
  };
  useSignatureResult(handleUseSignature);

  return {
    hasSelfieError: 0 in selfieErrors,
    hasSignatureError: (index: number) => index in signatureErrors,
    onPressSelfie: () => push(cameraHref({ requester: REQUESTER, mode: 'photo', side: 'front', isSelfie: true })),
    onPressSignature: (index: number) => {
      const { name, position, path } = report?.signatures?.[index] ?? emptySlot;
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
