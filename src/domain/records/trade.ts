/*
 * Builds the records for purchase orders, vendors, promotions and sales from tables of fields and
 * fill rules. Most take one source object, while `Vendor` and `Promotion` take arguments by
 * position. A field under `always` uses up no argument: `description` is third in the vendor's
 * table but second in its constructor, as `nameLowercase` is worked out from `name`. Reordering
 * such a table therefore changes what callers pass.
 */
import { always, or, unchanged, ifLeftOut } from './fill-rules';
import { extend, positional, record, without } from './record';
import { dateOrNow, nowAsText } from './times';

/** An order of goods for a site. */
export class PurchaseOrder extends record({
  number: or(''),
  items: or({}),
  itemDetails: or([]),
  vendorKey: or(''),
  siteKey: or(''),
  status: or('pending'),
  confirmedBy: or(''),
  emailTargets: or([]),
  note: or(''),
  estimatedDelivery: or(''),
  updatedBy: or(''),
  createdBy: or(''),
  confirmedAt: or(''),
  updatedAt: or(nowAsText),
  createdAt: or(nowAsText),
  totalPrice: or(0),
  deliveredAt: or(''),
  currency: or('IDR'),
}) {}

/**
 * What the keys of an order point to, for showing the order without further lookups.
 */
interface OrderReferences {
  vendor: { vendorKey: string; name: string; address: string };
  site: { siteID: string; name: string };
  items: unknown[];
}

/**
 * The default has the full shape with empty texts, so a reader can use `populated.vendor.name` on
 * an order whose references weren't loaded.
 */
export class PopulatedPurchaseOrder extends extend(PurchaseOrder, {
  populated: or<OrderReferences>({
    vendor: { vendorKey: '', name: '', address: '' },
    site: { siteID: '', name: '' },
    items: [],
  }),
}) {}

/** `new Vendor(name, description, city, address, email, items)` */
export class Vendor extends positional({
  name: unchanged<string>(),
  nameLowercase: always(({ name }: { name: string }) => name.toLowerCase()),
  description: unchanged<string>(),
  city: unchanged<string>(),
  address: unchanged<string>(),
  email: unchanged<string>(),
  items: unchanged(),
  currency: ifLeftOut('IDR'),
  updatedAt: ifLeftOut(nowAsText),
  createdAt: ifLeftOut(nowAsText),
  disabled: always(false),
}) {}

/** `new Promotion(title, message, …)`: a message to customers. */
export class Promotion extends positional({
  title: unchanged<string>(),
  message: unchanged<string>(),
  startAt: unchanged(),
  endAt: unchanged(),
  status: unchanged<string>(),
  createdBy: unchanged<string>(),
  recipientType: unchanged<string>(),
  logo: unchanged(),
  logoURL: always(''),
  cover: unchanged(),
  coverURL: always(''),
  updatedAt: unchanged(),
  createdAt: or(nowAsText),
}) {}

/**
 * Takes a source object where `Promotion` takes positions, and keeps its times as `Date` objects:
 * `dateOrNow` converts ISO texts and milliseconds, and falls back to the time of filling.
 */
export class PromotionMongo extends record({
  promotionID: or(''),
  organizationID: or(''),
  cost: or(0),
  cover: or(''),
  coverURL: or(''),
  createdAt: dateOrNow,
  createdBy: or(''),
  departments: or([]),
  endAt: dateOrNow,
  sites: or([]),
  message: or(''),
  recipientType: or('all'),
  startAt: dateOrNow,
  status: or('active'),
  targets: or([]),
  timezone: or('Asia/Jakarta'),
  title: or(''),
  updatedAt: dateOrNow,
}) {}

/**
 * Reads `PromotionMongo.fields` while the class is being defined, so it has to stay below that
 * class. The same holds for the other records here that start from an earlier table.
 */
export class PopulatedPromotion extends record({
  ...without(PromotionMongo.fields, 'targets'),
  sales: or(0),
  populated: or<{ sites: unknown[]; departments: unknown[] }>({ sites: [], departments: [] }),
}) {}

/** What a site sold on one day. */
export class Sales extends record({
  date: or('01-01-1900'),
  organizationID: or(''),
  siteID: or(''),
  sales: or(0),
  createdAt: dateOrNow,
  createdBy: or(''),
  updatedAt: dateOrNow,
}) {}

/**
 * Shares the day, site and time fields with `Sales`, including the default day '01-01-1900', and
 * swaps the amount sold for the amount aimed at.
 */
export class SalesTarget extends record({
  ...without(Sales.fields, 'sales'),
  target: or(0),
}) {}

/**
 * Puts the amount sold beside the target. Both default to 0, so sites without figures can still be
 * added up.
 */
export class PopulatedSiteSales extends record({
  siteID: or(''),
  totalSales: or(0),
  name: or(''),
  organizationID: or(''),
  salesTarget: or(0),
  populated: or<{ users: unknown[]; departments: unknown[] }>({ users: [], departments: [] }),
}) {}
