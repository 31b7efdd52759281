import { atom, type PrimitiveAtom, useAtomValue } from 'jotai';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { memo, useMemo } from 'react';
import { PixelRatio, Pressable, View } from 'react-native';

import { type SKUCompact } from '@/audits/stock/inventory-repository';
import { color } from '@/ui';
import { PlainText, PlainView } from '@/ui/plain-views';

import { look } from './look';
import { InventoryAuditContent } from './product-content';

interface Props {
  product: SKUCompact;
  /** In the audit's form. */
  place: number;
  /** In its category, from 1. */
  number: number;
  /** Holds the id of the product whose card is open. */
  openAtom: PrimitiveAtom<string>;
  /** In the list. */
  row: number;
  /** Opens the card, or closes it. */
  onPress: (row: number) => void;
}

/** The same each time: a card that opens draws only what is new. */
const chevron = <ChevronDown size={20} color={color.neutralGray800} />;

const Title = memo(function Title({ number, name, skuID }: { number: number; name: string; skuID: string }) {
  return (
    <>
      <PlainText style={look.text}>{number}.</PlainText>
      <PlainView style={look.grow}>
        {/* The end of a name may be all in which two products differ. */}
        <PlainText style={look.bold} numberOfLines={PixelRatio.getFontScale() > 1 ? undefined : 2}>
          {name}
        </PlainText>
        <PlainText style={look.caption}>{skuID}</PlainText>
      </PlainView>
    </>
  );
});

/** One product. Only the card that opens and the one that closes are drawn anew. */
export const InventoryCategoryCard = memo(function InventoryCategoryCard({
  product,
  place,
  number,
  openAtom,
  row,
  onPress,
}: Props) {
  const { _id: id, name, skuID } = product;
  const isOpen = useAtomValue(useMemo(() => atom((get) => get(openAtom) === id), [openAtom, id]));
  return (
    <PlainView style={look.card}>
      <Pressable
        role="button"
        aria-label={`${name} ${skuID}`}
        aria-expanded={isOpen}
        style={({ pressed }) => [look.head, pressed && look.pressed]}
        onPress={() => onPress(row)}
      >
        <Title number={number} name={name} skuID={skuID} />
        <View style={isOpen && look.turned}>{chevron}</View>
      </Pressable>
      {/* The list draws a card that has left the screen anew as another one. */}
      {isOpen && <InventoryAuditContent key={id} product={product} place={place} />}
    </PlainView>
  );
});
