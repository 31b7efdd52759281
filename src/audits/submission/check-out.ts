import { type OpenReport } from '@/audits/answering/open-report';
import { listAllPaths } from '@/audits/attachments/report-files';
import { reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';

/** Ends an audit without a network. Resolves when all of it is on the phone. */
export const checkOut = (report: OpenReport): Promise<void> =>
  report.during(async () => {
    await report.settled();
    const before = report.getStored()?.checkedOut;
    await reportOfflineUseCase.checkOutOfflineReport({ reportId: report.id });
    // Until now, what was deleted since the last check-out might have come back.
    if (before) await report.files.deleteUnused(listAllPaths(before));
  });
