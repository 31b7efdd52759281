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
