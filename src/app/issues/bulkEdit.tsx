export { BulkEdit as default } from '@/features/issues/bulk-edit/bulk-edit-screen';
