import { useEffect } from 'react';

import { OfflineAuditStatus, offlineAuditStatusAtom } from '@/audits/offline/offline-audit-state';
import { useQuestionnaireUpdateController } from '@/audits/offline/questionnaire-update-controller';
import { useI18nContext } from '@/i18n/i18n-context';
import { rootStateStore } from '@/services/stores/root-state-store';
import { useToastController } from '@/ui';

/** While the home area is open, the day's questionnaires get on the phone. Tells when new ones are there. */
export function QuestionnaireUpdateProvider() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  useQuestionnaireUpdateController();

  useEffect(
    () =>
      rootStateStore.sub(offlineAuditStatusAtom, () => {
        if (rootStateStore.get(offlineAuditStatusAtom) === OfflineAuditStatus.SUCCESS) {
          toast.show(LL.questionnaire.toast.successDownload(), { preset: 'success' });
        }
      }),
    [LL, toast],
  );
  return null;
}
