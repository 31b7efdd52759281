/** Names whose texts are never reported, like "accessToken" or "http.query". */
const SECRET_NAME = /(token|authorization|password|cookie|email|query(_string)?)$/i;

/** From "?" or "#" to the end of an address, in the middle of a longer text too. */
const QUERY_TEXT = /[?#][^\s"'<>?#=]*=[^\s"'<>]*/g;

/** A copy of plain data without tokens, passwords, e-mail addresses and the query texts of addresses. */
export function withoutSecrets<Value>(value: Value): Value {
  return clean(value, []) as Value;
}

function clean(value: unknown, holders: unknown[]): unknown {
  if (typeof value === 'string') return value.replace(QUERY_TEXT, '');
  if (holders.includes(value)) return '[circular]';
  const within = [...holders, value];
  if (Array.isArray(value)) return value.map((item) => clean(item, within));
  if (!isPlainRecord(value)) return value;
  const members = Object.entries(value);
  return Object.fromEntries(
    members.map(([name, member]) =>
      typeof member === 'string' && SECRET_NAME.test(name) ? [name, '[removed]'] : [name, clean(member, within)],
    ),
  );
}

const isPlainRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;
