export { ScheduleFilterOptionScreen as default } from '@/features/schedule/schedule-filter-option-screen';
