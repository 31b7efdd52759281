import { late } from '@/ui/late';

/** What opens from a row of files. */
export const loadFileSheets = () => import('./sheets');

export const AttachmentOptions = late(async () => (await loadFileSheets()).AttachmentOptions);
export const CameraSheet = late(async () => (await loadFileSheets()).CameraSheet);
