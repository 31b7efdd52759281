const day = '(0[1-9]|[12]\\d|3[01])-(0[1-9]|1[0-2])-\\d{4}';
const dateOnly = new RegExp(`^${day}$`);
const dateAndTime = new RegExp(`^${day} ([01]\\d|2[0-3]):[0-5]\\d$`);

/** The form of a date answer, or false. Doesn't ask whether the month has that day. */
export function checkDateFormat(text: string): 'DD-MM-YYYY' | 'DD-MM-YYYY HH:mm' | false {
  if (dateOnly.test(text)) return 'DD-MM-YYYY';
  return dateAndTime.test(text) && 'DD-MM-YYYY HH:mm';
}
