/*
 * Draws the inside of an open product card: the stock before the audit, the stock after it, the
 * fields to fill in and the attachments. Fields write to the audit through changeProduct, and the
 * parts that depend on the entry follow it through useEntered, each asking for just the value it
 * shows. So a key redraws the final number, and the box around it only when the verdict changes.
 * The attachments are held back until the rest is drawn.
 */
import CircleCheck from 'lucide-react-native/icons/circle-check';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { type ReactNode } from 'react';
import { View } from 'react-native';

import { type SKUCompact } from '@/audits/stock/inventory-repository';
import { getStockFault, withFinal } from '@/domain/stock-counts';
import { type SKUDetail } from '@/domain/stock-report';
import { useStockAudit } from '@/features/inventory/stock-audit-provider';
import { useI18nContext } from '@/i18n/i18n-context';
import { writeDecimal } from '@/platform/decimal-comma';
import { useDrawnValue } from '@/platform/use-drawn-value';
import { useOutcome } from '@/platform/use-outcome';
import { color } from '@/ui';
import { PlainText, PlainView } from '@/ui/plain-views';

import { CountField, CountRow } from './count-field';
import { look } from './look';
import { MovementFields } from './movement-fields';
import { ProductAttachments } from './product-attachments';
import { useProductEntry } from './use-product-entry';

interface Props {
  product: SKUCompact;
  /** In the audit's form. */
  place: number;
}

/** What is entered for a product, and what comes out of it. */
export function InventoryAuditContent({ product, place }: Props) {
  const { LL } = useI18nContext();
  const texts = LL.inventory.audit;
  const { report, form } = useStockAudit();
  // Nobody waits for what stands below the field, and much of it is heavy.
  const isFieldDrawn = useDrawnValue(true);
  // Decides both the fields and where the stock before comes from: the count in the form's entry
  // for movements, otherwise the product's count at the report's site. If neither is found, 0 is
  // shown.
  const isMovement = report.scheduleType === 'movement';
  // Movements add up from what there was when the audit began.
  const before = isMovement
    ? form.getValues().skuDetails[place]?.count
    : product.sites.find(({ siteID }) => siteID === report.siteID)?.count;
  return (
    <PlainView style={look.content}>
      <Stock title={texts.beforeAudit()} subtitle={texts.beforeAuditSubtitle()} unit={product.uom}>
        {writeDecimal(before ?? 0)}
      </Stock>
      <AfterAudit product={product} place={place}>
        {isMovement ? (
          <MovementFields product={product} place={place} />
        ) : (
          <CountRow label={texts.stockOnHand()} unit={product.uom}>
            <StockOnHand product={product} place={place} />
          </CountRow>
        )}
      </AfterAudit>
      <PlainView style={look.attachments}>
        {isFieldDrawn && <ProductAttachments product={product} place={place} />}
      </PlainView>
    </PlainView>
  );
}

interface StockProps {
  title: string;
  subtitle: string;
  unit: string;
  /** Stands before the title. */
  mark?: ReactNode;
  children: ReactNode;
}

/**
 * The children stand inside a text, so they have to be text or a component that gives text, as
 * Final does.
 */
const Stock = ({ title, subtitle, unit, mark, children }: StockProps) => (
  <PlainView style={look.section}>
    {mark}
    <PlainView style={look.grow}>
      <PlainText style={look.text}>{title}</PlainText>
      <PlainText style={look.caption}>{subtitle}</PlainText>
    </PlainView>
    <PlainView style={look.right}>
      <PlainText style={look.bold}>{children}</PlainText>
      <PlainText style={look.caption}>{unit}</PlainText>
    </PlainView>
  </PlainView>
);

/** Gives what is read from the entry of a product. */
function useEntered<Value>(place: number, read: (product: SKUDetail) => Value): Value {
  const { follow, getEntry } = useProductEntry(place);
  // The entry is fetched inside the function, so each reading sees the current one and not that of
  // the last drawing.
  return useOutcome(follow, () => read(getEntry()));
}

/** What the box says beside the number. A key seldom changes it. */
const useVerdict = (place: number) => ({
  fault: useEntered(place, ({ final }) => getStockFault(final)),
  isCounted: useEntered(place, ({ final }) => final !== undefined),
  isLow: useEntered(place, ({ isLowStock }) => isLowStock),
});

/**
 * A component of its own, as the number changes with nearly each key. Not counted and counted as
 * zero differ: undefined gives a dash, 0 gives "0".
 */
const Final = ({ place }: { place: number }) =>
  useEntered(place, ({ final }) => (final === undefined ? '-' : writeDecimal(final)));

/**
 * One element for all cards. React skips an element that is the same object as before, so the
 * picture isn't drawn again with its parent.
 */
const check = <CircleCheck color={color.indicatorgreen} />;

/** A picture takes longer to draw than all the rest of the box: it comes a moment later, and no key draws it anew. */
function EnoughMark({ isShown }: { isShown: boolean }) {
  // The picture is hidden by style and not taken away, so it is drawn once and then merely shown
  // or hidden as the verdict changes.
  const isBoxDrawn = useDrawnValue(true);
  return <PlainView style={isShown ? look.mark : look.hidden}>{isBoxDrawn && check}</PlainView>;
}

/**
 * The children are made by InventoryAuditContent, so a new verdict redraws this box but hands on
 * the same elements, and the field being typed in stays in place.
 */
function AfterAudit({ product, place, children }: Props & { children: ReactNode }) {
  const { LL } = useI18nContext();
  const texts = LL.inventory.audit;
  // isLow matters only once there is a count: without one the box is plain and has no label,
  // whatever isLow says. Counted and low gives the red box with the label, counted and not low the
  // green one with the check mark. A fault is shown apart from this, in any of the three.
  const { fault, isCounted, isLow } = useVerdict(place);
  return (
    <PlainView style={isCounted ? (isLow ? look.low : look.enough) : look.box}>
      <Stock
        title={texts.afterAudit()}
        subtitle={texts.afterAuditSubtitle()}
        unit={product.uom}
        mark={
          <>
            {isCounted && isLow && <PlainText style={look.lowLabel}>{LL.common.low()}</PlainText>}
            <EnoughMark isShown={isCounted && !isLow} />
          </>
        }
      >
        <Final place={place} />
      </Stock>
      {fault && (
        <View style={look.section} role="alert">
          <TriangleAlert size={16} color={color.indicatorred} />
          <PlainText style={look.warning}>
            {fault === 'negative value' ? texts.warning.noNegative() : texts.warning.noBillion()}
          </PlainText>
        </View>
      )}
      {children}
    </PlainView>
  );
}

/**
 * Reads and writes the final number itself, whereas movement fields enter quantities by type.
 * withFinal starts from the entry that changeProduct passes in, not from one remembered at
 * drawing, so other changes to the product aren't overwritten.
 */
function StockOnHand({ product, place }: Props) {
  const { LL } = useI18nContext();
  const audit = useStockAudit();
  const label = LL.inventory.audit.stockOnHand();
  return (
    <CountField
      label={label}
      place={place}
      productName={product.name}
      read={({ final }) => final}
      onEnter={(final) => audit.changeProduct(place, (entry) => withFinal(entry, final))}
    />
  );
}
