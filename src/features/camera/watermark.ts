import { dayjs } from '@/domain/dates';

/** "+07", and "+05:30" where the hour isn't whole. */
const offsetOf = (time: dayjs.Dayjs) => time.format('Z').replace(':00', '');

/** In the phone's time zone and in English, whatever the app's language. */
export function getWatermark(
  at: Date,
  { latitude, longitude }: { latitude: number | null; longitude: number | null },
): string {
  const time = dayjs(at).locale('en');
  return [
    'Captured on',
    `${time.format('DD MMM YYYY, hh:mm:ss A')} UTC${offsetOf(time)}.`,
    `LAT: ${latitude ?? '-'}, LONG: ${longitude ?? '-'}`,
  ].join('\n');
}
