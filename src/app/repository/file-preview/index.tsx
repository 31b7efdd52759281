export { FilePreview as default } from '@/features/repository/file-preview';
