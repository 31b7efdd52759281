export { InventoryScreen as default } from '@/features/inventory/inventory-screen';
