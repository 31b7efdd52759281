export { HomeLayout as default } from '@/features/home/home-layout';
