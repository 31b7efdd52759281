/** One page of a list, counted from 1, and how many there are. */
export const takePage = <Item>(items: Item[], page: number, limit: number) => ({
  items: items.slice((page - 1) * limit, page * limit),
  totalPages: Math.max(1, Math.ceil(items.length / limit)),
});
