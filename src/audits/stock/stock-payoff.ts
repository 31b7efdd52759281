import { dayjs } from '@/domain/dates';
import { isFilled, listLowStock, type LowStockSku } from '@/domain/stock-counts';
import { type SKUReport } from '@/domain/stock-report';
import { personalCell } from '@/services/stores/personal-cell';

import { type InventorySubmission, type SubmissionReply } from './inventory-repository';

/** How a stock audit ended, as its last screen tells it. */
export interface StockPayoff {
  siteName: string;
  checkInAt: string;
  /** "2h 5m" */
  duration: string;
  totalSkusChecked: number;
  lowStockTotal: number;
  lowStockSkus: LowStockSku[];
  /** It had been submitted before, and something that was entered here since isn't in it. */
  isWithoutLast?: boolean;
}

/** The payoff of the last submission. */
export const payoffDataAtom = personalCell<StockPayoff | null>(null);

function getDuration(checkInAt: string, checkOutAt: string): string {
  const minutes = Math.max(0, dayjs(checkOutAt).diff(checkInAt, 'minute'));
  return `${Math.floor(minutes / 60)}h ${minutes % 60}m`;
}

/** What the server leaves out of its answer is known here. */
export function getStockPayoff(
  reply: SubmissionReply,
  { scheduleType }: SKUReport,
  sent: Pick<InventorySubmission, 'skuDetails' | 'checkInAt' | 'checkOutAt'>,
  siteName: string,
): StockPayoff {
  const checkInAt = reply.checkIn ?? sent.checkInAt;
  const lowStock = reply.lowStockSKUs?.skus ?? listLowStock(sent.skuDetails);
  return {
    siteName: reply.siteName || siteName,
    checkInAt,
    duration: getDuration(checkInAt, reply.checkOut ?? sent.checkOutAt),
    totalSkusChecked: reply.totalSKUChecked ?? sent.skuDetails.filter((one) => isFilled(one, scheduleType)).length,
    lowStockTotal: reply.lowStockSKUs?.total ?? lowStock.length,
    lowStockSkus: lowStock.map((one) => ({ ...one, count: Number.parseFloat(String(one.count)) || 0 })),
  };
}
