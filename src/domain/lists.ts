export const isArray = (value: unknown): value is unknown[] => Array.isArray(value);

/** By the value of a field, the last record of each. Leaves out records where that is neither text nor number. */
export function arrayToMap<Row extends object>(rows: Row[], field: keyof Row): Record<string, Row> {
  const isKey = (value: unknown) => typeof value === 'string' || typeof value === 'number';
  return Object.fromEntries(rows.filter((row) => isKey(row[field])).map((row) => [row[field], row]));
}

/** By the value of a field, all records of each in their order. */
export function arrayToMapArray<Row extends object>(rows: Row[], field: keyof Row): Record<string, Row[]> {
  const groups = new Map<string, Row[]>();
  for (const row of rows) {
    const key = String(row[field] ?? '');
    const group = groups.get(key);
    if (group) group.push(row);
    else groups.set(key, [row]);
  }
  return Object.fromEntries(groups);
}
