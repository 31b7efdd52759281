export { ScheduleFilteredScreen as default } from '@/features/schedule/schedule-filtered-screen';
