import { personalCell } from '@/services/stores/personal-cell';

/** How many files have arrived in the running upload. */
export const questionnaireUploadProgressAtom = personalCell(0);
