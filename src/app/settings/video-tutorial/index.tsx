export { VideoTutorialScreen as default } from '@/features/settings/video-tutorial-screen';
