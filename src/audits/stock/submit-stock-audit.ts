import { atom } from 'jotai';

import { saveInTurn } from '@/audits/reports/report-saves';
import { getFingerprint, isSame } from '@/audits/reports/same-content';
import { isEmailAddress } from '@/domain/email-address';
import { type SKUReport } from '@/domain/stock-report';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { ServerError } from '@/services/api/server-error';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { isLocalFileExist } from '@/services/files/local-files';
import { sendFiles } from '@/services/files/send-files';
import { isReferenceKey } from '@/services/files/stored-paths';
import { isOpen, makeOnce } from '@/services/session/attempts';
import { rootStateStore } from '@/services/stores/root-state-store';

import { type InventorySubmission, inventoryRepository } from './inventory-repository';
import { endStockAudit, getAttemptName, type OpenStockAudit } from './open-stock-audit';
import { isOfProduct, isRefusedForGood, listFiles, type StockFile, type UnfitFile } from './stock-files';
import { getStockPayoff, type StockPayoff } from './stock-payoff';

export type StockSubmission =
  | { state: 'submitted'; payoff: StockPayoff }
  /** Nothing was posted. The person replaces them, or gives them up. */
  | { state: 'files-unfit'; unfit: UnfitFile[] }
  /** Nothing was posted. What did arrive is remembered, and the next submission sends only the rest. */
  | { state: 'files-failed' }
  /** It may have arrived, and nobody could find out. The next submission does. */
  | { state: 'unanswered' };

/** How many files of the present submission have arrived. */
export const stockUploadAtom = atom({ uploaded: 0, total: 0 });

/** Gives those that have not arrived. */
async function upload(audit: OpenStockAudit, files: StockFile[], uploadedBefore: number) {
  const refused = new Set<StockFile>();
  const total = files.length + uploadedBefore;
  rootStateStore.set(stockUploadAtom, { uploaded: uploadedBefore, total });
  const { failed } = await sendFiles(files, {
    send: ({ path }) => audit.upload(path),
    onProgress: (arrived) => rootStateStore.set(stockUploadAtom, { uploaded: uploadedBefore + arrived, total }),
    onFailure: (file, error) => {
      if (isRefusedForGood(error)) refused.add(file);
      observabilitySentry.logError(error, { reportID: audit.id, path: file.path });
    },
  });
  return { refused: [...refused], others: failed.filter(({ file }) => !refused.has(file)) };
}

/** Nobody can submit without a signature: it has to be made again. */
function emptySlot({ form }: OpenStockAudit, { kind, place }: StockFile): void {
  form.setValue([kind, place, 'attachmentID'], '');
  if (kind === 'signatures') form.setValue([kind, place, 'isSigned'], false);
}

/** Files without a key are those that the person gives up. */
function getSubmission({ form, report }: OpenStockAudit, pressedAt: string): InventorySubmission {
  const { skuDetails, signatures, selfieSignatures, emailTargets, uploaded } = form.getValues();
  const keysOf = (paths: string[] = []) =>
    paths.flatMap((path) => uploaded[path] ?? (isReferenceKey(path) ? path : []));
  const withKey = <Slot extends { attachmentID: string }>(slot: Slot) => ({
    ...slot,
    attachmentID: uploaded[slot.attachmentID] ?? '',
  });
  return {
    skuDetails: skuDetails.map((entry) => ({
      ...entry,
      photos: keysOf(entry.photos),
      videos: keysOf(entry.videos),
    })),
    signatures: signatures.map(withKey),
    selfieSignatures: selfieSignatures.map(withKey),
    emailTargets: emailTargets
      .map((target) => ({ ...target, email: target.email.trim() }))
      .filter(({ email }) => isEmailAddress(email)),
    checkInAt: report.checkInAt ?? pressedAt,
    checkOutAt: pressedAt,
    submittedAt: new Date().toISOString(),
  };
}

/** Whether something was entered here that the submitted report doesn't hold. */
function hasMore(audit: OpenStockAudit): boolean {
  type Review = Pick<SKUReport, 'signatures' | 'selfieSignatures' | 'emailTargets'>;
  const { signatures, selfieSignatures, uploaded } = audit.form.getValues();
  const contentOf = ({ signatures = [], selfieSignatures = [], emailTargets = [] }: Review) => [
    [...signatures, ...selfieSignatures].map(({ attachmentID }) => uploaded[attachmentID] ?? attachmentID),
    emailTargets.map(({ email }) => email),
  ];
  const { emailTargets } = getSubmission(audit, '');
  const hasOtherReview = () =>
    !isSame(contentOf({ signatures, selfieSignatures, emailTargets }), contentOf(audit.report));
  return audit.hasOwnProducts() || (audit.hasOwnReview() && hasOtherReview());
}

function getSubmittedPayoff(audit: OpenStockAudit, siteName: string): StockPayoff {
  const { checkInAt, checkOutAt, submittedAt, skuDetails = [] } = audit.report;
  const end = checkOutAt ?? submittedAt ?? '';
  const sent = { skuDetails, checkInAt: checkInAt ?? end, checkOutAt: end };
  return { ...getStockPayoff({}, audit.report, sent, siteName), isWithoutLast: hasMore(audit) };
}

/** For an audit that the server has already: the reply to its submission was lost, or another phone was first. */
export function endSubmittedAudit(audit: OpenStockAudit, siteName: string): StockPayoff {
  const payoff = getSubmittedPayoff(audit, siteName);
  endStockAudit(audit.id);
  return payoff;
}

/** What is told of the audit when the server has had a submission. Otherwise the phone has what others have counted since. */
async function findSubmitted(audit: OpenStockAudit, siteName: string): Promise<StockPayoff | undefined> {
  const { submittedAt } = await audit.refresh();
  audit.checkIsOpen();
  return submittedAt ? getSubmittedPayoff(audit, siteName) : undefined;
}

async function post(audit: OpenStockAudit, pressedAt: string, siteName: string): Promise<StockPayoff> {
  audit.checkIsOpen();
  const submission = getSubmission(audit, pressedAt);
  const { checkOutAt: _, submittedAt: __, ...content } = submission;
  const { result } = await makeOnce({
    name: getAttemptName(audit.id),
    content: getFingerprint(content),
    send: async ({ id }) => {
      const reply = await inventoryRepository.submitSkuReport(audit.id, submission, id);
      return getStockPayoff(reply, audit.report, submission, siteName);
    },
    find: () => findSubmitted(audit, siteName),
  });
  return result;
}

/** Uploads what the server doesn't have yet. Gives the reason when the audit can't be posted. */
async function bringFiles(audit: OpenStockAudit, isWithoutUnfit: boolean): Promise<StockSubmission | undefined> {
  const { uploaded } = audit.form.getValues();
  const all = listFiles(audit.form.getValues());
  const rest = all.filter(({ path }) => !(path in uploaded));
  const isThere = await Promise.all(rest.map(({ path }) => isLocalFileExist(path)));
  const known = rootStateStore.get(audit.unfitFilesAtom);
  /** Nobody gives up a file of which they haven't read. */
  const isGivenUp = (file: StockFile) => isWithoutUnfit && isOfProduct(file) && file.path in known;
  const unfit = rest.flatMap((file, index): UnfitFile[] => {
    if (!isThere[index]) return [{ ...file, reason: 'lost' }];
    return isGivenUp(file) && known[file.path] === 'refused' ? [{ ...file, reason: 'refused' }] : [];
  });
  let haveOthersFailed = false;
  if (unfit.every(isGivenUp)) {
    const isUnfit = new Set(unfit.map(({ path }) => path));
    const sendable = rest.filter(({ path }) => !isUnfit.has(path));
    const { refused, others } = await upload(audit, sendable, all.length - rest.length);
    unfit.push(...refused.map((file) => ({ ...file, reason: 'refused' as const })));
    haveOthersFailed = others.length > 0;
  }
  rootStateStore.set(audit.unfitFilesAtom, Object.fromEntries(unfit.map(({ path, reason }) => [path, reason])));
  if (unfit.every(isGivenUp)) return haveOthersFailed ? { state: 'files-failed' } : undefined;
  unfit.filter((file) => !isOfProduct(file)).forEach((file) => emptySlot(audit, file));
  return { state: 'files-unfit', unfit };
}

interface Wishes {
  siteName: string;
  /** Leaves out photos and videos that the last submission couldn't take along. */
  isWithoutUnfit: boolean;
}

async function submit(audit: OpenStockAudit, wishes: Wishes, pressedAt: string): Promise<StockSubmission> {
  const { siteName, isWithoutUnfit } = wishes;
  await audit.settled();
  const earlier = await saveInTurn(audit.id, () => findSubmitted(audit, siteName));
  if (!earlier) {
    const { uploaded } = audit.form.getValues();
    const obstacle = await bringFiles(audit, isWithoutUnfit);
    if (obstacle) return obstacle;
    // While files were on their way, another phone may have counted: all products are sent.
    if (audit.form.getValues().uploaded !== uploaded) return submit(audit, wishes, pressedAt);
  }
  const payoff = earlier ?? (await saveInTurn(audit.id, () => post(audit, pressedAt, siteName)));
  endStockAudit(audit.id);
  return { state: 'submitted', payoff };
}

/**
 * Brings an audit and its files to the server, and then takes it from the phone. Any step may be repeated. A refusal is
 * thrown with the server's reason.
 */
export const submitStockAudit = (audit: OpenStockAudit, wishes: Wishes): Promise<StockSubmission> =>
  audit.during(async () => {
    try {
      // The time of the press counts, however long the files take.
      return await submit(audit, wishes, new Date().toISOString());
    } catch (error) {
      // A server in trouble may have taken it, too.
      const isUnclear = error instanceof NoAnswerError || error instanceof ServerError;
      if (isUnclear && isOpen(getAttemptName(audit.id))) return { state: 'unanswered' };
      throw error;
    }
  });
