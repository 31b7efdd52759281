import { type ValueOf } from '@/domain/value-of';

/** The formats of a bulk report download. */
export const ReportType = {
  ALL: 'all',
  XLSX: 'xlsx',
  PDF: 'pdf',
  HTML: 'html',
} as const;
export type ReportType = ValueOf<typeof ReportType>;

/** The kinds of report attachments. */
export const ReportFileTypeEnum = {
  IMAGE: 'image',
  VIDEO: 'video',
  DOCUMENT: 'document',
} as const;
export type ReportFileTypeEnum = ValueOf<typeof ReportFileTypeEnum>;

/** The part of a report that a file belongs to. */
export const ReportFileMetadataUsageEnum = {
  QUESTION_ATTACHMENTS: 'question_attachments',
  SELFIE_SIGNATURES: 'selfie_signatures',
  SIGNATURES: 'signatures',
} as const;
export type ReportFileMetadataUsageEnum = ValueOf<typeof ReportFileMetadataUsageEnum>;
