/*
 * Gives the title and description of a movement type in the current language, and tells whether a
 * string is such a type.
 */
import { type MovementType } from '@/domain/stock-counts';
import { type Translations } from '@/i18n/locales';

type Key = Extract<keyof Translations['inventory']['audit'], string>;

/**
 * The check on the type demands a pair for each MovementType, and a mistyped translation key
 * doesn't compile.
 */
const keys = {
  po: ['purchaseOrder', 'purchaseOrderSubtitle'],
  transfer_in: ['transferIn', 'transferInSubtitle'],
  other_in: ['otherIn', 'otherInSubtitle'],
  sales: ['sales', 'salesSubtitle'],
  transfer_out: ['transferOut', 'transferOutSubtitle'],
  expired: ['wasteOrExpired', 'wasteOrExpiredSubtitle'],
  other_out: ['otherOut', 'otherOutSubtitle'],
} as const satisfies Record<MovementType, readonly [Key, Key]>;

export const isKnownMovement = (type: string): type is MovementType => type in keys;

export function getMovementTexts(type: MovementType, LL: Translations): { title: string; description: string } {
  // There is no fallback: strings of unknown origin have to pass isKnownMovement first.
  const [title, description] = keys[type];
  return { title: LL.inventory.audit[title](), description: LL.inventory.audit[description]() };
}
