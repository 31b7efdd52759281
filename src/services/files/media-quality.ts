import { type ValueOf } from '@/domain/value-of';

export const MediaQuality = {
  ORIGINAL: 'original',
  SMALL: 'small',
  MEDIUM: 'medium',
  LARGE: 'large',
} as const;
export type MediaQuality = ValueOf<typeof MediaQuality>;

export interface PictureSize {
  width: number;
  height: number;
}

/** In pixels. */
export const MediaQualityMap: Record<MediaQuality, PictureSize> = {
  small: { width: 640, height: 480 },
  medium: { width: 1280, height: 720 },
  large: { width: 1920, height: 1080 },
  original: { width: 3840, height: 2160 },
};

/** What an organisation's setting means. Nothing for a value that the app doesn't know. */
export const getMediaQuality = (setting: string): MediaQuality | undefined =>
  setting === 'low' ? MediaQuality.SMALL : Object.values(MediaQuality).find((quality) => quality === setting);
