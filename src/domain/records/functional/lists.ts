export const isArray = (value: unknown): value is unknown[] => Array.isArray(value);

/** By the value of a field, the last record of each. Leaves out records where that is neither text nor number. */
export function arrayToMap<Row extends object>(rows: Row[], field: keyof Row): Record<string, Row> {
  const isKey = (value: unknown) => typeof value === 'string' || typeof value === 'number';
  return Object.fromEntries(rows.filter((row) => isKey(row[field])).map((row) => [row[field], row]));
}
