export { LmsScreen as default } from '@/features/home/lms-screen';
