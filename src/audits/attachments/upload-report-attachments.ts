import { reportService } from '@/audits/reports/report-service';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { isInStorage, putInStorage, RETRY_TIME } from '@/services/files/cloud-storage';
import { extractRelativePath, isLocalFileExist } from '@/services/files/local-files';

import { isStoredPath, listReportFiles, type ReportFile, type ReportFiles, type StoredPaths } from './report-files';

/** The folders of cloud storage. */
const folders = {
  photos: 'photo',
  videos: 'video',
  documents: 'document',
  signatures: 'signatures',
  selfieSignatures: 'signatures',
} as const satisfies Record<ReportFile['kind'], string>;

/** Uploads that are on their way at the same time. A browser opens no more than six connections, and answers need one. */
const AT_A_TIME = 4;

/** Since the app was started. Every save would ask for each of them again. */
const seenInStorage = new Set<string>();

export interface FailedUpload {
  file: ReportFile;
  /** There is no such file any more. Others may get through next time. */
  isGone: boolean;
}

export interface UploadResult {
  /** For `withStoredPaths`. */
  stored: StoredPaths;
  /** In the order of the report, which keeps their paths. */
  failed: FailedUpload[];
}

interface Options {
  organizationID: string;
  /** Called when a file has arrived, or was there already. */
  onProgress?: (uploaded: number, total: number) => void;
}

/** "report / organisation / site / kind / report / file", for a file at "site / report / file". */
function getStoredPath(organizationID: string, { kind, path }: ReportFile): string {
  const [siteID, reportID, name, ...more] = extractRelativePath(path).split('/');
  if (!siteID || !reportID || !name || more.length) throw new Error('The file lies in no folder of a report');
  // A photo that was taken while the report got the server's id lies in the folder of the old one.
  return ['report', organizationID, siteID, folders[kind], reportService.getPresentID(reportID), name].join('/');
}

/** Brings a report's files to cloud storage. A failed one stops no other. */
export class UploadReportAttachmentsUsecase {
  constructor(private readonly options: Options) {}

  /** The folder of the report must have its id from the server by now. */
  async upload(report: ReportFiles): Promise<UploadResult> {
    const { organizationID, onProgress } = this.options;
    const all = listReportFiles(report);
    const span = observabilitySentry.startTransaction({
      name: 'UploadReportAttachments',
      op: 'upload.batch',
      description: 'Upload the files of a report',
      tags: { source: 'report_upload', organization_id: organizationID },
    });
    const stored = new Map<string, string>();
    const failures = new Map<ReportFile, FailedUpload>();
    let uploaded = 0;
    let isCutOff = false;

    const fail = (file: ReportFile, error: unknown, isGone = false) => {
      failures.set(file, { file, isGone });
      observabilitySentry.logError(error, { organizationID, kind: file.kind, path: file.path });
    };
    const rest = all.values();
    const sendOneByOne = async () => {
      for (const file of rest) {
        if (isCutOff) {
          failures.set(file, { file, isGone: false });
          continue;
        }
        const [uploadedBefore, startedAt] = [uploaded, Date.now()];
        try {
          const path = await this.bring(file);
          if (!path) {
            fail(file, new Error('An attachment is gone'), true);
            continue;
          }
          if (path !== file.path) stored.set(file.path, path);
          onProgress?.(++uploaded, all.length);
        } catch (error) {
          fail(file, error);
          // Nothing got through for that long: nobody should wait as long for each of the others.
          isCutOff ||= uploaded === uploadedBefore && Date.now() - startedAt >= RETRY_TIME;
        }
      }
    };
    await Promise.all(Array.from({ length: AT_A_TIME }, sendOneByOne));

    const failed = all.flatMap((file) => failures.get(file) ?? []);
    if (failed.length) observabilitySentry.setSpanError(span, new Error('Files failed'), { failed: failed.length });
    else observabilitySentry.setSpanSuccess(span);
    return { stored, failed };
  }

  /** Where the file is now in cloud storage; nothing when it is gone. */
  private async bring(file: ReportFile): Promise<string | undefined> {
    if (isStoredPath(file.path)) {
      if (!seenInStorage.has(file.path) && !(await isInStorage(file.path))) return undefined;
      seenInStorage.add(file.path);
      return file.path;
    }
    if (!(await isLocalFileExist(file.path))) return undefined;
    const storedPath = getStoredPath(this.options.organizationID, file);
    await putInStorage(file.path, storedPath);
    seenInStorage.add(storedPath);
    return storedPath;
  }
}
