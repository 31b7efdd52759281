export { GallerySearchScreen as default } from '@/features/gallery/search/gallery-search-screen';
