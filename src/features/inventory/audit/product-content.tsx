import CircleCheck from 'lucide-react-native/icons/circle-check';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { type ReactNode } from 'react';
import { Text, View } from 'react-native';

import { useFieldValue } from '@/audits/answering/use-entry-form';
import { type SKUCompact } from '@/audits/stock/inventory-repository';
import { getStockFault, withFinal } from '@/domain/stock-counts';
import { useStockAudit } from '@/features/inventory/stock-audit-provider';
import { useI18nContext } from '@/i18n/i18n-context';
import { color } from '@/ui';

import { CountField } from './count-field';
import { look } from './look';
import { MovementFields } from './movement-fields';
import { ProductAttachments } from './product-attachments';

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
  const isMovement = report.scheduleType === 'movement';
  // Movements add up from what there was when the audit began.
  const before = isMovement
    ? form.getValues().skuDetails[place]?.count
    : product.sites.find(({ siteID }) => siteID === report.siteID)?.count;
  return (
    <View style={look.content}>
      <Stock title={texts.beforeAudit()} subtitle={texts.beforeAuditSubtitle()} unit={product.uom}>
        {before ?? 0}
      </Stock>
      <AfterAudit product={product} place={place}>
        {isMovement ? (
          <MovementFields product={product} place={place} />
        ) : (
          <StockOnHand product={product} place={place} />
        )}
      </AfterAudit>
      <ProductAttachments product={product} place={place} />
    </View>
  );
}

interface StockProps {
  title: string;
  subtitle: string;
  unit: string;
  /** Stands before the title. */
  mark?: ReactNode;
  children: number | string;
}

const Stock = ({ title, subtitle, unit, mark, children }: StockProps) => (
  <View style={look.section}>
    {mark}
    <View style={look.grow}>
      <Text style={look.text}>{title}</Text>
      <Text style={look.caption}>{subtitle}</Text>
    </View>
    <View style={look.right}>
      <Text style={look.bold}>{children}</Text>
      <Text style={look.caption}>{unit}</Text>
    </View>
  </View>
);

function AfterAudit({ product, place, children }: Props & { children: ReactNode }) {
  const { LL } = useI18nContext();
  const texts = LL.inventory.audit;
  const final = useFieldValue<number>(['skuDetails', place, 'final']);
  const isLow = useFieldValue<boolean>(['skuDetails', place, 'isLowStock']);
  const fault = getStockFault(final);
  return (
    <View style={[look.box, final !== undefined && (isLow ? look.low : look.enough)]}>
      <Stock
        title={texts.afterAudit()}
        subtitle={texts.afterAuditSubtitle()}
        unit={product.uom}
        mark={
          final !== undefined &&
          (isLow ? <Text style={look.lowLabel}>{LL.common.low()}</Text> : <CircleCheck color={color.indicatorgreen} />)
        }
      >
        {final ?? '-'}
      </Stock>
      {fault && (
        <View style={look.section} role="alert">
          <TriangleAlert size={16} color={color.indicatorred} />
          <Text style={look.warning}>
            {fault === 'negative value' ? texts.warning.noNegative() : texts.warning.noBillion()}
          </Text>
        </View>
      )}
      {children}
    </View>
  );
}

function StockOnHand({ product, place }: Props) {
  const { LL } = useI18nContext();
  const audit = useStockAudit();
  return (
    <CountField
      label={LL.inventory.audit.stockOnHand()}
      productName={product.name}
      unit={product.uom}
      value={useFieldValue<number>(['skuDetails', place, 'final'])}
      onEnter={(final) => audit.changeProduct(place, (entry) => withFinal(entry, final))}
    />
  );
}
