export { InventoryAudit as default } from '@/features/inventory/audit/inventory-audit';
