import { type AuditType } from '@/domain/schedule';
import { createParamAtom } from '@/services/navigation/screen-params';

const { useParam } = createParamAtom();

const first = (raw: string | string[]) => [raw].flat()[0];

export const useSiteIDParamController = () => useParam<string>('siteID', { initial: '' });
export const useFirebaseReportIDParamController = () => useParam<string>('firebaseReportID', { initial: '' });
const useAuditType = () => useParam<AuditType>('auditType', { initial: 'single' });

/** An address that names no section where one is needed fails the whole screen. */
function useSectionIndex() {
  const [text, setSectionIndex] = useParam('sectionIndex', { parse: first });
  const [auditType] = useAuditType();
  const sectionIndex = text ? Number(text) : undefined;
  if (Number.isNaN(sectionIndex) || !['single', 'team'].includes(auditType)) {
    throw new Error('Invalid section index, audit type');
  }
  if (auditType === 'team' && sectionIndex === undefined) {
    throw new Error('Section index is required for team audit');
  }
  return [sectionIndex, setSectionIndex] as const;
}

/** Which report a questionnaire screen has open. Each gives the value and the setter that writes it into the address. */
export const questionnaireParamsController = {
  useSiteID: useSiteIDParamController,
  useFirebaseReportID: useFirebaseReportIDParamController,
  useAuditType,
  useSectionIndex,
};
