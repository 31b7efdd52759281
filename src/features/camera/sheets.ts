export { AttachmentOptions } from '@/features/attachments/attachment-options';
export { CameraSheet } from './camera-sheet';
