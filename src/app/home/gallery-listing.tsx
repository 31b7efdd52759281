export { GalleryListingScreen as default } from '@/features/gallery/listing/gallery-listing-screen';
