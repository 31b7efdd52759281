export { GalleryScreen as default } from '@/features/gallery/library/gallery-screen';
