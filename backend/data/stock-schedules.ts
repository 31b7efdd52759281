/*
 * Defines the table of stock count schedules together with the rows it starts with. `samplesOf`
 * picks short, partial rows by scenario, and `makeSchedule` completes each of them with defaults.
 * Dates are reckoned from `sampling.now`, and product ids come from `products.sample` with the
 * same sampling, so the rows match the products of that scenario.
 */
import { table } from '#store';
import { type ScheduleFrequency, type SKUScheduleType } from '@/domain/stock-audit-types';

import { organizationID } from './organizations';
import { products } from './products';
import { daysBefore, type Sampling } from './sampling';

/** Which products of a site somebody counts, and how often. */
export interface StockSchedule {
  scheduleID: string;
  organizationID: string;
  siteID: string;
  departmentID: string;
  auditorID: string;
  name: string;
  description: string;
  scheduleType: SKUScheduleType;
  frequency: ScheduleFrequency;
  /** "YYYY-MM-DD" */
  startDate: string;
  endDate: string;
  /** Minutes after midnight at the site. */
  window?: { startTime: number; endTime: number };
  /** Audits of a week or month, on any of its days. */
  perPeriod?: number;
  /** Or the days themselves, as "YYYY-MM-DD". */
  dates?: string[];
  signatures: number;
  selfies: string[];
  emailTargets: string[];
  /** `_id`s of products. */
  products: string[];
  /**
   * Keeps the full text that `daysBefore` gives, whereas the samples cut `startDate` and `endDate`
   * to the day.
   */
  createdAt: string;
}

/**
 * The four picked fields have no default in `makeSchedule`, so each sample must name them. A new
 * required field of `StockSchedule` needs a default there or a place in this list, or the code
 * won't compile.
 */
type Sample = Pick<StockSchedule, 'scheduleID' | 'name' | 'siteID' | 'frequency'> & Partial<StockSchedule>;

export const stockSchedules = table<StockSchedule>({
  id: (schedule) => schedule.scheduleID,
  sample: (sampling) => samplesOf(sampling).map((sample) => makeSchedule(sample, sampling)),
});

function samplesOf(sampling: Sampling): Sample[] {
  // `daysBefore` counts backwards, so the minus sign turns the count round: `dayAt(1)` is tomorrow
  // and `dayAt(-9)` is nine days ago.
  const dayAt = (days: number) => daysBefore(sampling.now, -days).slice(0, 10);
  // Returns early, so these two rows replace the usual ones instead of joining them.
  if (sampling.scenario === 'stock') {
    const all = products.sample(sampling).map(({ _id }) => _id);
    // Without `as const`, `frequency` would widen to `string` and no longer fit
    // `ScheduleFrequency`.
    const warehouse = { siteID: 'jakarta-cakung', frequency: 'monthly', perPeriod: 1 } as const;
    return [
      { ...warehouse, scheduleID: 'whole-warehouse', name: 'Whole Warehouse', products: all },
      { ...warehouse, scheduleID: 'one-aisle', name: 'One Aisle', products: all.slice(0, 50) },
    ];
  }
  return [
    {
      scheduleID: 'stock-daily-sudirman',
      siteID: 'jakarta-sudirman',
      frequency: 'daily',
      name: 'Daily Coffee Bar Count',
      description: 'What the bar needs for tomorrow',
    },
    {
      scheduleID: 'stock-movement-sudirman',
      siteID: 'jakarta-sudirman',
      frequency: 'weekly',
      perPeriod: 2,
      scheduleType: 'movement',
      signatures: 1,
      selfies: ['Shift leader'],
      name: 'Deliveries and Sales',
      description: 'Twice a week, when the delivery has been put away',
      emailTargets: ['leader@demo.test'],
    },
    {
      scheduleID: 'stock-monthly-kota-tua',
      siteID: 'jakarta-kota-tua',
      frequency: 'monthly',
      perPeriod: 1,
      name: 'Monthly Stocktake',
      signatures: 1,
      selfies: ['Shop manager', 'Bar leader'],
    },
    {
      scheduleID: 'stock-dates-braga',
      siteID: 'bandung-braga',
      frequency: 'custom',
      name: 'Stocktake on Chosen Days',
      dates: [-9, -1, 0, 1, 8].map(dayAt),
    },
  ];
}

/**
 * The sample is spread last, so that its values win over the defaults; a key set to `undefined`
 * would wipe out its default, too. The period runs from 30 days ago to 120 days ahead, which takes
 * in the chosen days from -9 to 8.
 */
function makeSchedule(sample: Sample, sampling: Sampling): StockSchedule {
  return {
    organizationID,
    departmentID: 'coffee-bar',
    auditorID: 'ayu',
    description: '',
    scheduleType: 'opname',
    startDate: daysBefore(sampling.now, 30).slice(0, 10),
    endDate: daysBefore(sampling.now, -120).slice(0, 10),
    signatures: 0,
    selfies: [],
    emailTargets: [],
    products: products.sample(sampling).map(({ _id }) => _id),
    createdAt: daysBefore(sampling.now, 31),
    ...sample,
  };
}
