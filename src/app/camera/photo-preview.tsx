export { CameraScreen as default } from '@/features/camera/camera-screen';
