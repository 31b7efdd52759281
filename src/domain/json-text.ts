import { oncePerObject } from './once-per-object';

const getItemText = oncePerObject((item) => JSON.stringify(item) ?? 'null');

/**
 * Writes a record as `JSON.stringify` does. Nobody may change it in place: of its lists, only what is new is written anew.
 * So an answer costs the same among thirty questions and among three hundred.
 */
export function getJSONText(record: object): string {
  const parts = Object.entries(record).flatMap(([name, part]: [string, unknown]) => {
    const text = Array.isArray(part) ? `[${part.map(getItemText).join(',')}]` : JSON.stringify(part);
    return text === undefined ? [] : [`${JSON.stringify(name)}:${text}`];
  });
  return `{${parts.join(',')}}`;
}
