import { z } from 'zod';

/** Fields of a query, for `readQuery`, which gives each name a list of texts. An empty one counts as missing. */
export const list = z
  .array(z.string())
  .default([])
  .transform((texts) => texts.filter(Boolean));
export const text = list.transform((texts) => texts[0]);
export const count = (fallback: number, most: number) =>
  text.transform((digits) => Math.min(Math.max(Number.parseInt(digits ?? '', 10) || fallback, 1), most));
