/** Works a text out once for each object, and remembers it for as long as that is there. Nobody may change one in place. */
export function oncePerObject(workOut: (value: unknown) => string): (value: unknown) => string {
  const texts = new WeakMap<object, string>();
  return (value) => {
    if (typeof value !== 'object' || value === null) return workOut(value);
    const text = texts.get(value) ?? workOut(value);
    texts.set(value, text);
    return text;
  };
}
