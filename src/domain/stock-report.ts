import { type EmailTarget } from './email-target';
import {
  type SKUMovementInType,
  type SKUMovementOutType,
  type SKUScheduleType,
  type StockAuditType,
} from './stock-audit-types';

/** One stock-keeping unit of a stock audit. */
export interface SKUDetail {
  ID: string;
  skuID?: string;
  name: string;
  uom?: string;
  /** The stock before the audit. */
  count: number;
  /** The stock after it; nothing until counted. */
  final?: number;
  threshold?: number;
  /** `final` is below `threshold`. */
  isLowStock?: boolean;
  photos?: string[];
  videos?: string[];
  note?: string;
  /** These four only in a movement audit, where `final` is `count` + `totalIn` - `totalOut`. */
  movementIn?: { type: SKUMovementInType; in?: number }[];
  movementOut?: { type: SKUMovementOutType; out?: number }[];
  totalIn?: number;
  totalOut?: number;
}

export interface StockSignature {
  name: string;
  position: string;
  /** The image: a file on the phone, then the uploaded attachment. Empty while unsigned. */
  attachmentID: string;
  isSigned: boolean;
}

/** One stock audit of a site. Times are ISO 8601 texts. */
export interface SKUReport {
  reportID: string;
  siteID: string;
  scheduleID: string;
  scheduleType?: SKUScheduleType;
  stockAuditType?: StockAuditType;
  status?: string;
  skuDetails?: SKUDetail[];
  signatures?: StockSignature[];
  selfieSignatures?: { title?: string; attachmentID: string }[];
  emailTargets?: EmailTarget[];
  organizationID?: string;
  departmentID?: string;
  auditorID?: string;
  /** "YYYY-MM-DD" */
  scheduledDate?: string;
  checkInAt?: string | null;
  checkOutAt?: string | null;
  submittedAt?: string | null;
  createdAt?: string;
  updatedAt?: string;
}
