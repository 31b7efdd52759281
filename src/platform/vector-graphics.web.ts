import { type ReactNode, type Ref } from 'react';
// @ts-expect-error Only the browser's build has it: it makes an element of the page.
import { unstable_createElement } from 'react-native';

const createElement = unstable_createElement as (tag: string, props: object) => ReactNode;

interface Props {
  ref?: Ref<SVGElement>;
  style?: object;
  fontFamily?: string;
  fontSize?: number;
  fontStyle?: string;
  fontWeight?: string;
}

const shape = (tag: string) =>
  function Shape({ style, fontFamily, fontSize, fontStyle, fontWeight, ...props }: Props) {
    const font = fontFamily ? { fontFamily, fontSize, fontStyle, fontWeight } : undefined;
    return createElement(tag, { ...props, style: style && font ? [style, font] : (style ?? font) });
  };

/**
 * In browsers it takes the place of react-native-svg (metro.config.js), which also reads files of drawings, transforms
 * and touches: a page would load 40 kB to draw signs that the browser understands by itself.
 */
export const Svg = shape('svg');
export const Circle = shape('circle');
export const Defs = shape('defs');
export const Ellipse = shape('ellipse');
export const G = shape('g');
export const Line = shape('line');
export const LinearGradient = shape('linearGradient');
export const Path = shape('path');
export const Polygon = shape('polygon');
export const Polyline = shape('polyline');
export const Rect = shape('rect');
export const Stop = shape('stop');
export const Text = shape('text');

export default Svg;
