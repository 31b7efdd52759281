import { useIsMutating } from '@tanstack/react-query';
import { useAtomValue } from 'jotai';

import { submitStockKey } from '@/audits/stock/sku-query-key';
import { stockUploadAtom } from '@/audits/stock/submit-stock-audit';
import { UploadProgress } from '@/features/review/upload-progress';
import { rootStateStore } from '@/services/stores/root-state-store';

/** Lies over each screen of an audit that is being submitted: what was changed there would be lost. */
export function SubmissionProgress({ reportID }: { reportID: string }) {
  const isRunning = useIsMutating({ mutationKey: submitStockKey(reportID) }) > 0;
  const upload = useAtomValue(stockUploadAtom, { store: rootStateStore });
  return <UploadProgress isOpen={isRunning} {...upload} />;
}
