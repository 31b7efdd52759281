import { useAtomValue } from 'jotai';
import { useEffect } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { rootStateStore } from '@/services/stores/root-state-store';
import { Button, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

import { findLostUploads, forgetLostUploads, lostUploadsAtom } from './uploads';

/** Names the files that weren't taken, and why, and those whose upload ended with the app or the session. */
export function LostUploadsDialog() {
  const { common, repository } = useI18nContext().LL;
  const lost = useAtomValue(lostUploadsAtom, { store: rootStateStore });
  const faults = [...new Set(lost.map(({ fault }) => fault))];
  const lines = faults.map((fault) => {
    const names = lost.filter((one) => one.fault === fault).map(({ name }) => name);
    return `${fault ? `${repository.error[fault]()}: ` : ''}${names.join(', ')}`;
  });
  useEffect(() => void findLostUploads().catch(observabilitySentry.logError), []);
  return (
    <WarningDialog
      open={lost.length > 0}
      onOpenChange={forgetLostUploads}
      title={repository.error.uploadFailed()}
      description={lines.join('\n')}
    >
      <XStack jc="flex-end">
        <Button onPress={forgetLostUploads}>{common.ok()}</Button>
      </XStack>
    </WarningDialog>
  );
}
