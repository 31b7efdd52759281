import { type Report } from '@/domain/report';

/** A report as the phone keeps it until the server has confirmed its submission. */
export interface CachedReport extends Report {
  /** Set when a report that was checked out is modified. Local time with its offset. */
  checkInAt?: string;
  /** Never sent. Whoever writes them is the cache alone. */
  phoneTimes?: {
    /** When something that a person entered was last stored here. */
    enteredAt?: string;
    /** The `datetimeUpdated` of the server's last reply: while its copy still has that, nobody else has changed it. */
    serverUpdatedAt?: string;
    /** Fingerprints of the questions that were sent without a reply: those saves may have arrived, or arrive yet. */
    unanswered?: string[];
    /** The fingerprint of the questions that the server has confirmed last. */
    confirmed?: string;
    /** Its submission was sent. While the report is still here, nobody knows whether that arrived. */
    isSubmissionSent?: boolean;
  };
  /** By the names of files without their extensions. Sent only with the submission, in a form of its own. */
  attachmentDetails?: Record<string, AttachmentDetails>;
}

export interface AttachmentDetails {
  /** When it was captured or picked, as ISO 8601 text. Empty when nobody knows. */
  createdAt: string;
}

/** For requests. */
export function withoutPhoneTimes<Part extends Partial<CachedReport>>({
  phoneTimes,
  attachmentDetails,
  ...report
}: Part) {
  return report;
}
