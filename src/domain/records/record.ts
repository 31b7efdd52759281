/**
 * A record is declared as one list of fields, each with the rule that fills it and its default.
 * Records are for data that is made here. Replies of the server and sample data don't pass through them: a record drops
 * the fields that it doesn't know and invents those that are missing.
 */
import { type FillRule } from './fill-rules';

export type Fields = Record<string, FillRule<unknown>>;

/**
 * What a record implements whose data the app reads as the type `Shape`. Neither can then name or type a field differently
 * without the other. The record may have more fields, and lacks `Others` or holds them in another form.
 */
export type FieldsOf<Shape, Others extends keyof Shape = never> = {
  [Name in Exclude<keyof Shape, Others>]: Shape[Name];
};

export type Filled<Given extends Fields> = { -readonly [Name in keyof Given]: ReturnType<Given[Name]> };

interface RecordClass<Given extends Fields = Fields, Instance = Filled<Given>> {
  new (source: object, now?: Date): Instance;
  /** For a twin that differs in a few fields. */
  readonly fields: Given;
}

export function fill(target: object, fields: Fields, source: object, now: Date): void {
  const filling = { source: source as Record<string, unknown>, record: target as Record<string, unknown>, now };
  for (const [name, rule] of Object.entries(fields)) {
    const value = rule(filling.source[name], filling);
    if (value !== undefined) filling.record[name] = value;
  }
}

/**
 * The base of a record that is filled from a source. The class itself doesn't declare these fields again: that would reset
 * them to `undefined` after this constructor has filled them.
 */
export function record<Given extends Fields>(fields: Given) {
  return class {
    static readonly fields = fields;

    constructor(source: object, now = new Date()) {
      fill(this, fields, source, now);
    }
  } as unknown as RecordClass<Given>;
}

/** Adds fields after those of another record. */
export function extend<Base extends Fields, Instance, Given extends Fields>(
  base: RecordClass<Base, Instance>,
  fields: Given,
) {
  return class extends (base as RecordClass) {
    static readonly fields = { ...base.fields, ...fields };

    constructor(source: object, now = new Date()) {
      super(source, now);
      fill(this, fields, source, now);
    }
  } as unknown as RecordClass<Base & Given, Instance & Filled<Given>>;
}

/** The base of a record that is built from a row of values, one for each field in their order. */
export function positional<Given extends Fields, Base = object>(fields: Given, base?: new () => Base) {
  const parameters = Object.keys(fields).filter((name) => !fields[name]?.ignoresSource);
  return class extends ((base ?? class {}) as new () => object) {
    constructor(...values: unknown[]) {
      super();
      fill(this, fields, Object.fromEntries(parameters.map((name, place) => [name, values[place]])), new Date());
    }
  } as unknown as new (...values: unknown[]) => Base & Filled<Given>;
}

export function without<Given extends object, Name extends keyof Given>(fields: Given, ...names: Name[]) {
  const kept = Object.entries(fields).filter(([name]) => !names.includes(name as Name));
  return Object.fromEntries(kept) as Omit<Given, Name>;
}
