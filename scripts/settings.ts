/*
 * Reads a script's flags and checks the numbers among them: text from readSettings goes through
 * asPort or asCount, and a wrong value ends in an Advice that names the flag.
 */
import { parseArgs, type ParseArgsConfig } from 'node:util';

import { Advice } from './processes';

type Options = NonNullable<ParseArgsConfig['options']>;

/** What was typed behind "--"; anything unknown stops the script with a line that names it. */
export function readSettings<const T extends Options>(options: T) {
  try {
    return parseArgs({ options }).values;
  } catch (error) {
    throw new Advice((error as Error).message);
  }
}

export function asPort(text: string, flag: string): number {
  // Number takes the whole text or gives NaN, so "80a" is refused; empty text becomes 0 and is
  // refused too.
  const port = Number(text);
  if (Number.isInteger(port) && port > 0 && port < 65536) return port;
  throw new Advice(`${flag} takes a number from 1 to 65535, not "${text}".`);
}

export function asCount(text: string, flag: string): number {
  const count = Number(text);
  if (Number.isInteger(count) && count > 0) return count;
  throw new Advice(`${flag} takes a whole number above 0, not "${text}".`);
}
