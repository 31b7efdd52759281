export { KitScreen as default } from '@/ui/kit-page/kit-screen';
