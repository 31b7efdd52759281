export { GalleryFilterOptionScreen as default } from '@/features/gallery/filter/gallery-filter-screen';
