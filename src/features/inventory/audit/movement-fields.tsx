/*
 * Draws a quantity field for each movement type of the product at one place in the form. The types
 * come from the entry itself or, if it has none, from audit.movementTypes. What is typed goes
 * through enter to audit.changeProduct, while the sheet replaces the set of types for this product
 * or for all and leaves that choice on the audit.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';

import { useFieldValue } from '@/audits/answering/use-entry-form';
import { type SKUCompact } from '@/audits/stock/inventory-repository';
import { type MovementType, quantityOf, withMovementTypes, withQuantity } from '@/domain/stock-counts';
import { type SKUDetail } from '@/domain/stock-report';
import { useStockAudit } from '@/features/inventory/stock-audit-provider';
import { useI18nContext } from '@/i18n/i18n-context';
import { Button } from '@/ui';

import { CountField, CountRow } from './count-field';
import { look } from './look';
import { MovementSheet } from './movement-sheet';
import { getMovementTexts, isKnownMovement } from './movement-texts';

interface Props {
  product: SKUCompact;
  /**
   * The index in skuDetails. Both reading and writing go by it, so it must belong to the same
   * product.
   */
  place: number;
}

/** What came in and went out: a field for each type that somebody has chosen for the product. */
export function MovementFields({ product, place }: Props) {
  const { LL } = useI18nContext();
  const audit = useStockAudit();
  const movementIn = useFieldValue<SKUDetail['movementIn']>(['skuDetails', place, 'movementIn']) ?? [];
  const movementOut = useFieldValue<SKUDetail['movementOut']>(['skuDetails', place, 'movementOut']) ?? [];
  /** Nothing until somebody wants the sheet: most cards never draw it. */
  const [isChoosing, setIsChoosing] = useState<boolean>();
  // A type without texts gets no field, because getMovementTexts would throw on it.
  const types = [...movementIn, ...movementOut].map(({ type }) => type).filter(isKnownMovement);
  // A product without any is offered what was chosen last.
  const isNew = types.length === 0;
  const offered = isNew ? audit.movementTypes : types;
  // Types that are only offered are not in the entry yet, so the first quantity puts them there.
  // If 'po' and 'sales' are offered and 5 is entered for 'sales', the entry is first given both
  // types and then the 5.
  const enter = (type: MovementType, quantity: number | undefined) =>
    audit.changeProduct(place, (entry) =>
      withQuantity(isNew ? withMovementTypes(entry, audit.movementTypes) : entry, type, quantity),
    );
  return (
    <>
      <View style={look.section}>
        <Text style={look.bold}>{LL.inventory.audit.stockMovement()}</Text>
        <Button variant="link" px={0} onPress={() => setIsChoosing(true)}>
          {LL.common.edit()}
        </Button>
      </View>
      {offered.map((type) => (
        <CountRow key={type} label={getMovementTexts(type, LL).title} unit={product.uom}>
          <CountField
            label={getMovementTexts(type, LL).title}
            place={place}
            productName={product.name}
            read={(entry) => quantityOf(entry, type)}
            onEnter={(entered) => enter(type, entered)}
          />
        </CountRow>
      ))}
      {isChoosing !== undefined && (
        <MovementSheet
          isOpen={isChoosing}
          onClose={() => setIsChoosing(false)}
          chosen={offered}
          onSave={(types) => {
            audit.movementTypes = types;
            audit.changeProduct(place, (entry) => withMovementTypes(entry, types));
          }}
          onApplyToAll={(types) => {
            // Goes over all entries, also those that already have types of their own, and not just
            // those without any.
            audit.movementTypes = types;
            audit.changeAllProducts((entry) => withMovementTypes(entry, types));
          }}
        />
      )}
    </>
  );
}
