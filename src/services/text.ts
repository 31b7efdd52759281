/** Its first letter only; the rest stays. */
export const capitalizeWord = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

export function capsFirstLetter(value: unknown, eachWord = false): string {
  const text = String(value ?? '');
  return eachWord ? text.split(' ').map(capitalizeWord).join(' ') : capitalizeWord(text);
}

/** Words that stand in an address where an id could. */
export const isReservedWord = (text: string) => text === 'new' || text === 'edit';

/** Puts "," between the thousands; what follows the first "." stays. */
export function numberWithCommas(value: number | string): string {
  const [whole = '', ...decimals] = String(value).split('.');
  return [whole.replace(/\B(?=(\d{3})+(?!\d))/g, ','), ...decimals].join('.');
}

/** Nested members get names like `days[0]`; a member that is null or empty leaves an empty piece. */
export function queryStringify(record: object | null, prefix?: string): string {
  return Object.entries(record ?? {})
    .map(([key, value]: [string, unknown]) => {
      const name = prefix ? `${prefix}[${encodeURIComponent(key)}]` : encodeURIComponent(key);
      return typeof value === 'object' ? queryStringify(value, name) : `${name}=${encodeURIComponent(String(value))}`;
    })
    .join('&');
}

/** A list repeats its name, so that values may hold commas. What has no value is left out. */
export const queryWithLists = (record: object): string =>
  Object.entries(record)
    .flatMap(([name, value]: [string, unknown]) =>
      [value ?? []].flat().map((one) => `${encodeURIComponent(name)}=${encodeURIComponent(String(one))}`),
    )
    .join('&');

/** Capital letters and digits. Not for secrets. */
export function randomString(length = 10): string {
  const characters = 'QWERTYUIOPASDFGHJKLZXCVBNM1234567890';
  const draw = () => characters.charAt(Math.floor(Math.random() * characters.length));
  return Array.from({ length: Math.max(0, length) }, draw).join('');
}

/** Versions of test builds carry a "-" or "+". */
export const isStoreVersionValid = (version: string) => !/[-+]/.test(version);

/** Takes the names of platform and environment out of a version, and the doubled signs that they leave. */
export function removePlatformName(version: string): string {
  const names = ['prod+', 'staging+', 'staging', 'prod', 'android+', 'ios+', 'android', 'ios'];
  return names
    .reduce((rest, name) => rest.replace(name, ''), version.toLowerCase())
    .replace('-+', '')
    .replace('-+', '-')
    .replace('+-', '')
    .replace('+-', '+');
}

export const containsSpecialCharacters = (text: string) => /[!@#$%^&*(),.?":{}|<>/\\]/.test(text);
