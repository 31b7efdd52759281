/**
 * A missing list counts as no files, which the default minimum accepts.
 */
export const hasEnoughFiles = (files: string[] | undefined, needed = 0) => (files?.length ?? 0) >= needed;
