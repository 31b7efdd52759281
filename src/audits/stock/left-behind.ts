import { type SKUDetail, type SKUReport } from '@/domain/stock-report';
import { RefusalError } from '@/services/api/refusal-error';

import { endStockAudit, fetchStockReport } from './open-stock-audit';
import { StockWork } from './stock-work';

/** What has become of an audit that the list no longer offers, though the phone still has something of it. */
export interface LeftBehind {
  state: 'open' | 'submitted' | 'reset';
  report?: SKUReport;
  /** Products as they were counted here, when the audit has ended without that. */
  lost: SKUDetail[];
}

export async function findLeftBehind(reportID: string): Promise<LeftBehind> {
  const report = await fetchStockReport(reportID).catch((error: unknown) => {
    if (error instanceof RefusalError && error.status === 404) return undefined;
    throw error;
  });
  if (report && !report.submittedAt) return { state: 'open', report, lost: [] };
  const submitted = new Map(report?.skuDetails?.map(({ ID, final }) => [ID, final]));
  const entered = [...new StockWork(reportID).readProducts().values()].map(({ entry }) => entry);
  const lost = entered.filter(({ ID, final }) => final !== undefined && final !== submitted.get(ID));
  if (report) return { state: 'submitted', report, lost };
  if (lost.length === 0) endStockAudit(reportID);
  return { state: 'reset', lost };
}
