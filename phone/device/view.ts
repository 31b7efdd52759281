/**
 * A view as React describes it to native code. A later one with the same tag is the same view. `props` are those of React
 * Native's native components: styles and all else side by side.
 */
export interface View {
  tag: number;
  /** The name of the native component. */
  name: string;
  props: Props;
  children: View[];
  /** React's own handle, for events. */
  instance?: unknown;
}

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- each native component has its own
export type Props = Record<string, any>;

export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
  pageX: number;
  pageY: number;
}

/** A text within a text is a `VirtualText`; the letters themselves are in `RawText`. */
export const isText = ({ name }: View) => /Text$/.test(name) && name !== 'RCTRawText';
export const isField = ({ name }: View) => /TextInput/.test(name);

export const textOf = (view: View): string =>
  view.name === 'RCTRawText' ? String(view.props.text ?? '') : view.children.map(textOf).join('');
