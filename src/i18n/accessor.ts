/** A dictionary: texts in nested records. */
export interface Texts {
  readonly [key: string]: string | Texts;
}

type Value = string | number | null | undefined;
type Values = Readonly<Record<string, Value>>;

/** The names in a template's placeholders, `{name}` or `{name:type}`. */
type Names<Template extends string> = Template extends `${string}{${infer Placeholder}}${infer Rest}`
  ? (Placeholder extends `${infer Name}:${string}` ? Name : Placeholder) | Names<Rest>
  : never;

type Produce<Template extends string> = [Names<Template>] extends [never]
  ? () => string
  : (values: Readonly<Record<Names<Template>, Value>>) => string;

/** The same tree with a function in place of each text. */
export type Accessor<Node> = Node extends string
  ? Produce<Node>
  : { readonly [Key in keyof Node]: Accessor<Node[Key]> };

/**
 * The texts of a dictionary as functions. Each call reads the dictionary as it is then: what was handed on before an upload
 * speaks the language that is shown after it.
 *
 * Screens read codes of the server as keys. So a missing key gives an empty text at any depth, never an error, English
 * or the key itself; and a key may bear any name, "name" and "apply" included. That is why each node is a function
 * behind a proxy, why only a dictionary's own keys count, and why this is not a library.
 */
export function createAccessor<Tree extends Texts>(texts: Tree): Accessor<Tree> {
  const templates = new Map<string, string[]>();

  /** Literal texts at even places, names of placeholders at odd ones. */
  function partsOf(template: string) {
    let parts = templates.get(template);
    if (!parts) {
      parts = template.split(/\{(\w+)(?::[^}]*)?\}/);
      templates.set(template, parts);
    }
    return parts;
  }

  function produce(template: string, values: Values = {}) {
    if (!template.includes('{')) return template;
    return partsOf(template)
      .map((part, place) => (place % 2 === 0 ? part : String(values[part] ?? '').trim()))
      .join('');
  }

  function nodeOf(read: () => string | Texts | undefined): unknown {
    const children = new Map<string, unknown>();

    function readChild(key: string) {
      const content = read();
      return typeof content === 'object' && Object.prototype.hasOwnProperty.call(content, key)
        ? content[key]
        : undefined;
    }

    return new Proxy(() => '', {
      apply(_target, _this, [values]) {
        const content = read();
        return typeof content === 'string' ? produce(content, values) : '';
      },
      get(_target, key) {
        // A node that an async function returns must not be taken for a promise: waiting for it would never end.
        if (typeof key === 'symbol' || (key === 'then' && readChild(key) === undefined)) {
          return undefined;
        }
        let child = children.get(key);
        if (!child) {
          child = nodeOf(() => readChild(key));
          children.set(key, child);
        }
        return child;
      },
    });
  }

  return nodeOf(() => texts) as Accessor<Tree>;
}

/**
 * The text for a code that comes from the server as plain text; empty when the namespace has none for it.
 * A code of a known union needs no help: `LL.schedule.status[status]()`.
 */
export function textForCode(namespace: object, code: string | null | undefined, values?: Values): string {
  const texts = namespace as Record<string, ((values?: Values) => string) | undefined>;
  return texts[code ?? '']?.(values) ?? '';
}
