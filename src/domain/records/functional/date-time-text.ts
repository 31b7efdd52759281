import { dayjs } from '@/domain/dates';

const formats = ['DD-MM-YYYY', 'DD-MM-YY', 'DD/MM/YYYY', 'DD/MM/YY'];

/** Reads a day that people typed, with or without its time, and writes it in one form. What isn't one comes back as it is. */
export function getDateTimeText(text: string): {
  format: string | undefined;
  timeIncluded: boolean;
  formattedDate: string;
} {
  for (const format of [...formats.map((date) => `${date} HH:mm`), ...formats]) {
    const date = dayjs(text, format, true);
    if (!date.isValid()) continue;
    const timeIncluded = format.endsWith('HH:mm');
    return { format, timeIncluded, formattedDate: date.format(timeIncluded ? 'DD-MM-YYYY HH:mm' : 'DD-MM-YYYY') };
  }
  return { format: undefined, timeIncluded: false, formattedDate: text };
}
