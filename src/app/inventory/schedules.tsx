export { InventorySchedulesScreen as default } from '@/features/inventory/schedules/inventory-schedules-screen';
