import { reportService } from '@/audits/reports/report-service';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { type Trace, traced } from '@/services/error-reports/traced';
import { isInStorage, putInStorage } from '@/services/files/cloud-storage';
import { extractRelativePath, isLocalFileExist } from '@/services/files/local-files';
import { type FailedFile, GoneFileError, sendFiles } from '@/services/files/send-files';
import { isStoredPath } from '@/services/files/stored-paths';

import { fileKindOf, listReportFiles, type ReportFile, type ReportFiles, type StoredPaths } from './report-files';

/** The folders of cloud storage. */
const folders = {
  ...fileKindOf,
  signatures: 'signatures',
  selfieSignatures: 'signatures',
} as const satisfies Record<ReportFile['kind'], string>;

/** Paths that were found since the app was started. Every save would ask for each of them again. */
const seenInStorage = new Set<string>();

export interface UploadResult {
  /** For `withStoredPaths`. */
  stored: StoredPaths;
  /** In the order of the report, which keeps their paths. */
  failed: FailedFile<ReportFile>[];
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

const run = {
  name: 'UploadReportAttachments',
  op: 'upload.batch',
  description: 'Upload the files of a report',
  failureOf: ({ failed }: UploadResult) => failed.length > 0 && new Error(`${failed.length} files failed`),
};

/** Where a file was looked for in vain. */
function getContext({ path }: ReportFile): string {
  if (!path) return 'file_path_existence_check';
  return isStoredPath(path) ? 'invalid_report_path' : 'local_file_existence_check';
}

/** Brings a report's files to cloud storage. A failed one stops no other. */
export class UploadReportAttachmentsUsecase {
  constructor(private readonly options: Options) {}

  /** The folder of the report must have its id from the server by now. */
  upload(report: ReportFiles): Promise<UploadResult> {
    const { organizationID, onProgress } = this.options;
    const all = listReportFiles(report);
    const tags = { source: 'report_upload', organization_id: organizationID };
    return traced({ ...run, tags }, async (trace) => {
      const { arrived, failed } = await sendFiles(all, {
        send: (file) => this.bring(file, trace),
        onProgress,
        onFailure: (file, error) => {
          const context = error instanceof GoneFileError ? getContext(file) : undefined;
          const { kind, path } = file;
          observabilitySentry.logError(error, { organizationID, kind, path, files: all.length, context });
        },
      });
      const moved = [...arrived].filter(([file, storedPath]) => file.path !== storedPath);
      return { stored: new Map(moved.map(([{ path }, storedPath]) => [path, storedPath])), failed };
    });
  }

  /** Where the file is now in cloud storage; nothing when it is gone. */
  private async bring(file: ReportFile, trace: Trace): Promise<string | undefined> {
    if (isStoredPath(file.path)) {
      if (!seenInStorage.has(file.path) && !(await isInStorage(file.path))) return undefined;
      seenInStorage.add(file.path);
      return file.path;
    }
    if (!(await isLocalFileExist(file.path))) return undefined;
    const storedPath = getStoredPath(this.options.organizationID, file);
    const step = { op: 'upload.file', description: `Upload file: ${folders[file.kind]}` };
    await trace.step(step, () => putInStorage(file.path, storedPath));
    seenInStorage.add(storedPath);
    return storedPath;
  }
}
