import { type SKUDetail, type SKUReport } from '@/domain/stock-report';
import { RefusalError } from '@/services/api/refusal-error';

import { endStockAudit, fetchStockReport } from './open-stock-audit';
import { StockWork } from './stock-work';

/** What has become of an audit that the list no longer offers, though the phone still has something of it. */
export type LeftBehind =
  | { state: 'submitted'; report: SKUReport }
  /** On another phone. `counted` is what the server never had. */
  | { state: 'reset'; counted: SKUDetail[] }
  | { state: 'open' };

export async function findLeftBehind(reportID: string): Promise<LeftBehind> {
  try {
    const report = await fetchStockReport(reportID);
    return report.submittedAt ? { state: 'submitted', report } : { state: 'open' };
  } catch (error) {
    if (!(error instanceof RefusalError && error.status === 404)) throw error;
    const entered = [...new StockWork(reportID).readProducts().values()].map(({ entry }) => entry);
    const counted = entered.filter(({ final }) => final !== undefined);
    // Nobody misses anything.
    if (counted.length === 0) endStockAudit(reportID);
    return { state: 'reset', counted };
  }
}
