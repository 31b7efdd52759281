import { SKUMovementInType, SKUMovementOutType, type SKUScheduleType } from './stock-audit-types';
import { type SKUDetail } from './stock-report';

export type MovementType = SKUMovementInType | SKUMovementOutType;

/** In the order in which they are listed, and kept. */
export const movementTypes = {
  in: Object.values(SKUMovementInType),
  out: Object.values(SKUMovementOutType),
} as const;

export const MOST_STOCK = 1_000_000_000;

/**
 * What the field of a count takes of a typed text. A comma is a point, and a letter a slip. Nothing is taken of a negative
 * number, nor of one whose points or commas may stand between thousands: "1,000,000", and "1,000" unless its comma is known
 * to be a decimal one.
 */
export function cleanCount(typed: string, isCommaDecimal: boolean): string {
  const digits = typed.replace(/[^\d.,-]/g, '');
  const text = digits.replace(',', '.');
  const isUnclear = !isCommaDecimal && /^[1-9]\d{0,2},\d{3}$/.test(digits);
  if (isUnclear || !/^\d*\.?\d*$/.test(text)) return '';
  return Number.parseFloat(text) > MOST_STOCK ? String(MOST_STOCK) : text;
}

/** The number that such a text means; nothing without a digit. */
export function readCount(text: string): number | undefined {
  const count = Number.parseFloat(text);
  return Number.isNaN(count) ? undefined : count;
}

/** Without what binary fractions add: 0.1 and 0.2 are 0.3. */
const rounded = (value: number) => Number(value.toPrecision(15));
const sum = (quantities: (number | null | undefined)[]) =>
  rounded(quantities.reduce<number>((total, quantity) => total + (quantity ?? 0), 0));

export function withFinal(entry: SKUDetail, final: number | undefined): SKUDetail {
  const isLowStock = final !== undefined && entry.threshold !== undefined && final < entry.threshold;
  return { ...entry, final, isLowStock };
}

function withTotals(entry: SKUDetail): SKUDetail {
  const totalIn = sum((entry.movementIn ?? []).map((movement) => movement.in));
  const totalOut = sum((entry.movementOut ?? []).map((movement) => movement.out));
  return withFinal({ ...entry, totalIn, totalOut }, rounded((entry.count ?? 0) + totalIn - totalOut));
}

/** The quantities of types that stay are kept, those of others go. */
export function withMovementTypes(entry: SKUDetail, chosen: readonly MovementType[]): SKUDetail {
  const { movementIn = [], movementOut = [] } = entry;
  return withTotals({
    ...entry,
    movementIn: movementTypes.in
      .filter((type) => chosen.includes(type))
      .map((type) => movementIn.find((movement) => movement.type === type) ?? { type }),
    movementOut: movementTypes.out
      .filter((type) => chosen.includes(type))
      .map((type) => movementOut.find((movement) => movement.type === type) ?? { type }),
  });
}

export const quantityOf = ({ movementIn = [], movementOut = [] }: SKUDetail, type: MovementType) =>
  movementIn.find((movement) => movement.type === type)?.in ??
  movementOut.find((movement) => movement.type === type)?.out;

export function withQuantity(entry: SKUDetail, type: MovementType, quantity: number | undefined): SKUDetail {
  return withTotals({
    ...entry,
    movementIn: entry.movementIn?.map((movement) =>
      movement.type === type ? { ...movement, in: quantity } : movement,
    ),
    movementOut: entry.movementOut?.map((movement) =>
      movement.type === type ? { ...movement, out: quantity } : movement,
    ),
  });
}

const isGiven = (quantity: unknown) => quantity !== undefined && quantity !== null && quantity !== '';

/** Whether somebody has entered something for the product. 0 is a count. */
export function isFilled({ final, movementIn = [], movementOut = [] }: SKUDetail, kind?: SKUScheduleType): boolean {
  if (kind !== 'movement') return isGiven(final);
  return movementIn.some((movement) => isGiven(movement.in)) || movementOut.some((movement) => isGiven(movement.out));
}

export type StockFault = 'non-numeric value' | 'negative value' | 'value too large (>= 1 billion)';

/** Why the stock after the audit can't be right. Stored data may hold anything. */
export function getStockFault(final: unknown): StockFault | undefined {
  if (!isGiven(final)) return undefined;
  const value = Number(final);
  if (Number.isNaN(value)) return 'non-numeric value';
  if (value < 0) return 'negative value';
  return value >= MOST_STOCK ? 'value too large (>= 1 billion)' : undefined;
}

/** A product of which there is too little, as people read it. */
export interface LowStockSku {
  skuName: string;
  skuID: string;
  count: number;
  uom: string;
}

export const listLowStock = (products: SKUDetail[]): LowStockSku[] =>
  products
    .filter(({ isLowStock }) => isLowStock)
    .map(({ name, skuID = '', final, count, uom = '' }) => ({ skuName: name, skuID, count: final ?? count, uom }));
