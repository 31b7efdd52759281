/** Leads to a value in a form. Parts stay apart, because an answer may hold points and brackets. */
export type FieldPath = readonly (string | number)[];

export interface FieldError {
  /** The name of the rule that failed. */
  type: string;
  message: string;
}

/** By `fieldKey`. */
export type FieldErrors = Readonly<Record<string, FieldError>>;

/** How errors name their field: `questions[3].comment`. */
export function fieldKey(path: FieldPath): string {
  return path
    .map((part, index) => {
      if (typeof part === 'number') return `[${part}]`;
      if (!/^\w+$/.test(part)) return `[${JSON.stringify(part)}]`;
      return index === 0 ? part : `.${part}`;
    })
    .join('');
}

/** `isTyped`: a key has changed it, and the next one may follow. */
type Notify = (isTyped: boolean) => void;

type Container = Record<string | number, unknown>;

function valueAt(root: unknown, path: FieldPath): unknown {
  return path.reduce<unknown>((value, part) => {
    const isContainer = typeof value === 'object' && value !== null && Object.hasOwn(value, part);
    return isContainer ? (value as Container)[part] : undefined;
  }, root);
}

/** Copies only what lies on the way: all else stays the same object, and so isn't drawn again. */
function withValueAt(root: unknown, path: FieldPath, value: unknown): unknown {
  const [part, ...rest] = path;
  if (part === undefined) return value;
  const isList = root === undefined ? typeof part === 'number' : Array.isArray(root);
  const copy = (isList ? [...((root as unknown[]) ?? [])] : { ...(root as object) }) as Container;
  copy[part] = withValueAt(valueAt(root, [part]), rest, value);
  return copy;
}

const isOneWithin = (one: FieldPath, other: FieldPath) => {
  const shared = Math.min(one.length, other.length);
  return one.slice(0, shared).every((part, index) => part === other[index]);
};

/**
 * What a person enters, while they work on it. A press redraws only what follows the changed value, so that the last
 * question of three hundred answers as quickly as the first.
 */
export class EntryForm<Entries extends object> {
  private errors: FieldErrors = {};
  private readonly followers = new Set<{ path: FieldPath; notify: Notify }>();
  private readonly errorFollowers = new Set<() => void>();

  constructor(private values: Entries) {}

  getValues = (): Entries => this.values;

  getValue = <Value>(path: FieldPath): Value | undefined => valueAt(this.values, path) as Value | undefined;

  setValue = (path: FieldPath, value: unknown): void => this.change(path, value, false);
  /** For each key of a text. */
  typeValue = (path: FieldPath, value: unknown): void => this.change(path, value, true);

  replaceValues(values: Entries): void {
    if (values === this.values) return;
    this.values = values;
    this.tell([]);
  }

  /** Told when the value at the path changes, or anything in it. Gives the operation that ends the subscription. */
  follow = (path: FieldPath, notify: Notify): (() => void) => {
    const follower = { path, notify };
    this.followers.add(follower);
    return () => void this.followers.delete(follower);
  };

  getErrors = (): FieldErrors => this.errors;

  /** Without an error the field's entry goes. */
  setError = (path: FieldPath, error: FieldError | undefined): void => {
    const key = fieldKey(path);
    const { [key]: earlier, ...others } = this.errors;
    if (error?.message === earlier?.message) return;
    this.setErrors(error ? { ...others, [key]: error } : others);
  };

  setErrors = (errors: FieldErrors): void => {
    this.errors = errors;
    this.errorFollowers.forEach((notify) => notify());
  };

  followErrors = (notify: () => void): (() => void) => {
    this.errorFollowers.add(notify);
    return () => void this.errorFollowers.delete(notify);
  };

  private change(path: FieldPath, value: unknown, isTyped: boolean): void {
    if (Object.is(this.getValue(path), value)) return;
    this.values = withValueAt(this.values, path, value) as Entries;
    this.tell(path, isTyped);
  }

  private tell(changed: FieldPath, isTyped = false) {
    for (const { path, notify } of [...this.followers]) {
      if (isOneWithin(path, changed)) notify(isTyped);
    }
  }
}
