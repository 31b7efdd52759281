export { AttachmentScreen as default } from '@/features/gallery/details/attachment-screen';
