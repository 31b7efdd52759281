/** All items of each key in their order, the keys in that of their first items. */
export function groupBy<Item, Key>(items: readonly Item[], keyOf: (item: Item) => Key): Map<Key, Item[]> {
  const groups = new Map<Key, Item[]>();
  for (const item of items) {
    const key = keyOf(item);
    const group = groups.get(key);
    if (group) group.push(item);
    else groups.set(key, [item]);
  }
  return groups;
}

/** By the value of a field, all records of each in their order. */
export const arrayToMapArray = <Row extends object>(rows: Row[], field: keyof Row): Record<string, Row[]> =>
  Object.fromEntries(groupBy(rows, (row) => String(row[field] ?? '')));
