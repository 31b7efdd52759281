/**
 * Puts a number of minutes into words, taking out the largest units first.
 */
const hour = 60;
const day = 24 * hour;

/**
 * The order matters: each unit divides what the larger ones have left.
 */
const units: [name: string, minutes: number][] = [
  ['month', 30 * day],
  ['week', 7 * day],
  ['day', day],
  ['hour', hour],
  ['minute', 1],
];

/** "1 day 2 hours"; nothing for less than a minute. */
export function convertMinutesToTimeString(minutes: number): string {
  let rest = minutes;
  const parts: string[] = [];
  for (const [name, length] of units) {
    // 1560 minutes hold 1 day, and the 120 left over make 2 hours.
    const count = Math.floor(rest / length);
    if (count <= 0) continue;
    parts.push(`${count} ${name}${count > 1 ? 's' : ''}`);
    rest -= count * length;
  }
  return parts.join(' ');
}

export const describeDuration = (minutes: number): string =>
  convertMinutesToTimeString(minutes) || 'less than a minute';
