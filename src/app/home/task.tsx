export { ScheduleHomeScreen as default } from '@/features/schedule/schedule-home-screen';
