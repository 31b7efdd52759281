import { z } from 'zod';

/** Fields of a query, for `readQuery`. An empty text counts as missing. */
export const text = z
  .string()
  .optional()
  .transform((given) => given || undefined);
/** One text alone may stand for a list of one. */
export const list = z
  .union([z.string(), z.array(z.string())])
  .default([])
  .transform((given) => [given].flat().filter(Boolean));
export const day = z.iso.date('must be a day, "YYYY-MM-DD"');
export const flag = z.enum(['true', 'false']).transform((given) => given === 'true');
/** From 1. */
export const count = (fallback: number, most = Infinity) =>
  z
    .string()
    .regex(/^[1-9]\d*$/, 'must be a whole number from 1')
    .optional()
    .transform((digits) => Math.min(Number(digits ?? fallback), most));
