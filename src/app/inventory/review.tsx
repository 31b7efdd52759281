export { InventoryReviewScreen as default } from '@/features/inventory/review/review-screen';
