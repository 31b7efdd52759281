/** How a record gets the value of one field, and its default. */
export type FillRule<Value> = {
  /** `given` is what the source holds under the field's name. A field that comes out as `undefined` is left out. */
  (given: unknown, filling: Filling): Value;
  /** Such a field takes no parameter of a record that is built from a row of values. */
  ignoresSource?: true;
};

export interface Filling {
  source: Record<string, unknown>;
  /** The record so far, with the fields that stand above this one. */
  record: Record<string, unknown>;
  now: Date;
}

/** Each record gets lists and maps of its own. A function is given the record so far and the present time. */
type Default<Value> = Value | ((record: never, now: Date) => Value);

/** An empty default doesn't say what else the field may hold: `null` anything, `[]` any list, `{}` any map. */
type Open<Value> = [Value] extends [null]
  ? unknown
  : [Value] extends [never[]]
    ? unknown[]
    : [Value, keyof Value] extends [object, never]
      ? Record<string, unknown>
      : Value;

const resolve = (standard: unknown, { record, now }: Filling): unknown =>
  typeof standard === 'function' ? standard(record, now) : structuredClone(standard);

/** The default replaces every false value: `false`, 0, the empty text, `null`, nothing. */
export const or =
  <Value>(standard: Default<Value>): FillRule<Open<Value>> =>
  (given, filling) =>
    (given || resolve(standard, filling)) as Open<Value>;

/** The default replaces `null` and nothing. */
export const ifAbsent =
  <Value>(standard: Default<Value>): FillRule<Open<Value>> =>
  (given, filling) =>
    (given ?? resolve(standard, filling)) as Open<Value>;

/** The default replaces nothing, as that of a parameter does: `null` stays. */
export const ifLeftOut =
  <Value>(standard: Default<Value>): FillRule<Open<Value>> =>
  (given, filling) =>
    (given === undefined ? resolve(standard, filling) : given) as Open<Value>;

/** Whatever the source holds. */
export const always = <Value>(standard: Default<Value>): FillRule<Open<Value>> =>
  Object.assign((_: unknown, filling: Filling) => resolve(standard, filling) as Open<Value>, {
    ignoresSource: true as const,
  });

export const unchanged =
  <Value = unknown>(): FillRule<Value | undefined> =>
  (given) =>
    given as Value | undefined;

/** Leaves the field out for every false value. */
export const whenPresent =
  <Value = unknown>(): FillRule<Value | undefined> =>
  (given) =>
    (given || undefined) as Value | undefined;

export const asBoolean: FillRule<boolean> = (given) => Boolean(given);

/** For a field that has another name in the source. */
export const from =
  <Value>(name: string, rule: FillRule<Value>): FillRule<Value> =>
  (_, filling) =>
    rule(filling.source[name], filling);
