import {
  Align,
  Display,
  Edge,
  Errata,
  FlexDirection,
  Gutter,
  Justify,
  MeasureMode,
  Overflow,
  PositionType,
  Wrap,
  type MeasureFunction,
  type Node,
  type Yoga,
} from 'yoga-layout/load';

import { type Fonts } from './fonts';
import { type Box, isField, isText, type Props, textOf, type View } from './view';

type Setter = (node: Node, value: Props[string]) => void;

const isLength = (value: unknown) => typeof value === 'number' || /^-?[\d.]+%?$/.test(String(value));
const length =
  (set: Setter): Setter =>
  (node, value) => {
    if (isLength(value)) set(node, value);
  };
const lengthOrAuto =
  (set: Setter): Setter =>
  (node, value) => {
    if (isLength(value) || value === 'auto') set(node, value);
  };
const factor = (set: Setter) => length((node, value) => set(node, Number(value)));
/** 'space-between' is called SpaceBetween in Yoga. */
const word =
  (values: Props, set: Setter): Setter =>
  (node, value) => {
    const name = String(value).replace(/(^|-)(\w)/g, (_, dash, letter) => letter.toUpperCase());
    if (name in values) set(node, values[name]);
  };

const setters: Record<string, Setter> = {
  width: lengthOrAuto((node, value) => node.setWidth(value)),
  height: lengthOrAuto((node, value) => node.setHeight(value)),
  minWidth: length((node, value) => node.setMinWidth(value)),
  minHeight: length((node, value) => node.setMinHeight(value)),
  maxWidth: length((node, value) => node.setMaxWidth(value)),
  maxHeight: length((node, value) => node.setMaxHeight(value)),
  flexBasis: lengthOrAuto((node, value) => node.setFlexBasis(value)),
  flex: factor((node, value) => node.setFlex(value)),
  flexGrow: factor((node, value) => node.setFlexGrow(value)),
  flexShrink: factor((node, value) => node.setFlexShrink(value)),
  aspectRatio: factor((node, value) => node.setAspectRatio(value)),
  flexDirection: word(FlexDirection, (node, value) => node.setFlexDirection(value)),
  justifyContent: word(Justify, (node, value) => node.setJustifyContent(value)),
  alignItems: word(Align, (node, value) => node.setAlignItems(value)),
  alignSelf: word(Align, (node, value) => node.setAlignSelf(value)),
  alignContent: word(Align, (node, value) => node.setAlignContent(value)),
  flexWrap: word(Wrap, (node, value) => node.setFlexWrap(value)),
  display: word(Display, (node, value) => node.setDisplay(value)),
  overflow: word(Overflow, (node, value) => node.setOverflow(value)),
  position: word(PositionType, (node, value) => node.setPositionType(value)),
  gap: length((node, value) => node.setGap(Gutter.All, value)),
  columnGap: length((node, value) => node.setGap(Gutter.Column, value)),
  rowGap: length((node, value) => node.setGap(Gutter.Row, value)),
};
for (const side of ['All', 'Horizontal', 'Vertical', 'Left', 'Top', 'Right', 'Bottom', 'Start', 'End'] as const) {
  const [edge, name] = [Edge[side], side === 'All' ? '' : side];
  setters[`margin${name}`] = lengthOrAuto((node, value) => node.setMargin(edge, value));
  setters[`padding${name}`] = length((node, value) => node.setPadding(edge, value));
  setters[`border${name}Width`] = length((node, value) => node.setBorder(edge, value));
  setters[name ? name.toLowerCase() : 'inset'] = length((node, value) => node.setPosition(edge, value));
}

function applyStyle(node: Node, props: Props) {
  for (const name of Object.keys(props)) setters[name]?.(node, props[name]);
}

/** These fill the window wherever they stand in the tree. */
const fillsWindow = ({ name }: View) => /^(RNSScreen|RNSModalScreen|(RCT)?ModalHostView)$/.test(name);

/** How many lines a text takes in this room, and the length of the longest. */
function wrap(text: string, room: number, lengthOf: (part: string) => number) {
  let count = 0;
  let longest = 0;
  for (const paragraph of text.split('\n')) {
    let line = 0;
    count++;
    for (const word of paragraph.match(/\s*\S+|\s+$/g) ?? []) {
      const isFull = line > 0 && line + lengthOf(word) > room + 0.5;
      if (isFull) count++;
      line = isFull ? lengthOf(word.trimStart()) : line + lengthOf(word);
      longest = Math.max(longest, Math.min(line, room));
      // A word that is longer than a line goes on in the next one.
      for (; line > room + 0.5 && room > 0; line -= room) count++;
    }
  }
  return { count, longest };
}

/** A text takes its look from its own style, or from that of the first text in it. */
const firstStyle = (view: View, name: string): Props[string] =>
  view.props[name] ?? view.children.map((child) => firstStyle(child, name)).find((value) => value !== undefined);

/** How much larger than written a text is: its lines, too. */
export function getLetterScale({ props }: View, fontScale: number): number {
  if (props.allowFontScaling === false) return 1;
  return props.maxFontSizeMultiplier >= 1 ? Math.min(fontScale, props.maxFontSizeMultiplier) : fontScale;
}

function measureText(view: View, fonts: Fonts, fontScale: number): MeasureFunction {
  const text = isField(view) ? String(view.props.text || view.props.placeholder || ' ') : textOf(view);
  const letterScale = getLetterScale(view, fontScale);
  const fontSize = (firstStyle(view, 'fontSize') ?? 14) * letterScale;
  const lineHeight = firstStyle(view, 'lineHeight') * letterScale || fontSize * 1.3;
  const font = firstStyle(view, 'fontFamily');
  const lengthOf = (part: string) => fonts.widthOf(part, font) * fontSize;
  return (width, mode) => {
    const room = mode === MeasureMode.Undefined ? Infinity : width;
    const isShortField = isField(view) && !view.props.multiline;
    const { count, longest } = wrap(text, isShortField ? Infinity : room, lengthOf);
    const lines = Math.min(count, view.props.numberOfLines || Infinity);
    return { width: Math.min(Math.ceil(longest), room), height: lines * lineHeight };
  };
}

interface Window {
  width: number;
  height: number;
  scale: number;
  fontScale: number;
}

interface Laid {
  view: View;
  node: Node;
  children: Laid[];
}

type Placed = [View, Box];

/** Lays views out as phones do: Yoga is the engine of React Native itself. */
export function createLayout(yoga: Yoga, { width, height, scale, fontScale }: Window, fonts: Fonts) {
  // As YogaLayoutableShadowNode.cpp has it.
  const config = yoga.Config.create();
  config.setErrata(Errata.All);
  config.setPointScaleFactor(scale);
  /** React gives a view that it hasn't changed as the same object again. */
  const known = new WeakMap<View, Placed[]>();

  function build(view: View, windows: View[]): Laid {
    const node = yoga.Node.create(config);
    applyStyle(node, view.props);
    if (isText(view) || isField(view)) {
      node.setMeasureFunc(measureText(view, fonts, fontScale));
      return { view, node, children: [] };
    }
    const inside = view.children.filter(({ name }) => name !== 'RCTRawText');
    windows.push(...inside.filter(fillsWindow));
    const children = inside.filter((child) => !fillsWindow(child)).map((child) => build(child, windows));
    children.forEach((child, index) => node.insertChild(child.node, index));
    return { view, node, children };
  }

  /** All that is in a view of the window's size, with its place. */
  return function layOut(window: View): Placed[] {
    const before = known.get(window);
    if (before) return before;
    const windows: View[] = [];
    const laid = build(window, windows);
    applyStyle(laid.node, { position: 'absolute', left: 0, top: 0, width, height });
    laid.node.calculateLayout(width, height);
    const placed: Placed[] = [];
    const walk = ({ view, node, children }: Laid, parent: { pageX: number; pageY: number }) => {
      const { left: x, top: y, width, height } = node.getComputedLayout();
      const box = { x, y, width, height, pageX: parent.pageX + x, pageY: parent.pageY + y };
      placed.push([view, box]);
      for (const child of children) walk(child, box);
    };
    walk(laid, { pageX: 0, pageY: 0 });
    laid.node.freeRecursive();
    placed.push(...windows.flatMap(layOut));
    known.set(window, placed);
    return placed;
  };
}
