import { type Fonts } from './fonts';
import { getLetterScale } from './layout';
import { type Hardware } from './phone';
import { isField, isText, type Props, textOf, type View } from './view';
import { type Views } from './views';

type Style = Record<string, string | number | undefined>;

const escape = (text: unknown) => String(text).replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/"/g, '&quot;');
const px = (value: unknown) => (typeof value === 'number' ? `${value}px` : (value as string | undefined));
const css = (style: Style) =>
  Object.entries(style)
    .filter(([, value]) => value !== undefined && value !== '')
    .map(([name, value]) => `${name}:${value}`)
    .join(';');

/** React Native gives colours as numbers: AARRGGBB. */
function colour(value: unknown) {
  if (typeof value !== 'number') return value as string | undefined;
  const parts = [16, 8, 0].map((shift) => (value >>> shift) & 255);
  return `rgba(${parts.join()},${(value >>> 24) / 255})`;
}

const textStyle = ({ color, fontSize, fontFamily, textDecorationLine }: Props, letterScale: number): Style => ({
  color: colour(color),
  'font-size': px(fontSize && fontSize * letterScale),
  'font-family': fontFamily,
  'text-decoration': textDecorationLine,
});

const drawLetters = (view: View, letterScale: number): string =>
  view.name === 'RCTRawText'
    ? escape(textOf(view))
    : `<span style="${css(textStyle(view.props, letterScale))}">${view.children.map((one) => drawLetters(one, letterScale)).join('')}</span>`;

function drawText(view: View, props: Props, style: Style, fontScale: number) {
  const letterScale = getLetterScale(view, fontScale);
  const isHint = isField(view) && !props.text;
  const lineHeight = (props.lineHeight ?? (props.fontSize ?? 14) * 1.3) * letterScale;
  const isShortField = isField(view) && !props.multiline;
  // The browser measures a little differently, and would break the line.
  const isOneLine = isShortField || parseFloat(String(style.height)) < 1.5 * lineHeight;
  const own = {
    ...style,
    ...textStyle(props, letterScale),
    'font-size': px((props.fontSize ?? 14) * letterScale),
    ...(isHint && { color: colour(props.placeholderTextColor) ?? '#888' }),
    'line-height': isShortField ? style.height : px(lineHeight),
    'text-align': props.textAlign,
    'white-space': isOneLine ? 'pre' : 'pre-wrap',
    ...((isShortField || props.numberOfLines) && { overflow: 'hidden', 'text-overflow': 'ellipsis' }),
    ...(!isShortField && { 'padding-top': px(props.paddingTop ?? props.paddingVertical ?? props.padding) }),
    'padding-left': px(props.paddingLeft ?? props.paddingHorizontal ?? props.padding),
  };
  const letters = isField(view)
    ? escape(props.text || props.placeholder || '')
    : view.children.map((one) => drawLetters(one, letterScale)).join('');
  return `<div style="${css(own)}">${letters}</div>`;
}

const shapes: Record<string, string> = { Group: 'g', Path: 'path', Circle: 'circle', Rect: 'rect', Line: 'line' };
const sameInSvg = ['d', 'cx', 'cy', 'r', 'x', 'y', 'rx', 'ry', 'x1', 'y1', 'x2', 'y2', 'width', 'height'];
/** What react-native-svg sends for a colour: none, "currentColor" (type 2), or the colour itself. */
const brush = (value: { type: number; payload?: unknown } | null) =>
  value?.type === 2 ? 'currentColor' : (colour(value?.payload) ?? 'none');

function drawShape({ name, props, children }: View): string {
  const tag = shapes[name.replace('RNSVG', '')];
  if (!tag) return '';
  const attributes: Style = {
    ...(tag !== 'g' && Object.fromEntries(sameInSvg.map((one) => [one, props[one] ?? undefined]))),
    // Else it is the outer one's.
    fill: props.propList?.includes('fill') ? brush(props.fill) : undefined,
    stroke: props.stroke && brush(props.stroke),
    'stroke-width': props.strokeWidth,
    'stroke-linecap': ['butt', 'round', 'square'][props.strokeLinecap],
    'stroke-linejoin': ['miter', 'round', 'bevel'][props.strokeLinejoin],
    transform: props.matrix && `matrix(${props.matrix.join()})`,
  };
  const known = Object.entries(attributes).filter(([, value]) => value !== undefined);
  const written = known.map(([one, value]) => `${one}="${escape(value)}"`).join(' ');
  return `<${tag} ${written}>${children.map(drawShape).join('')}</${tag}>`;
}

function drawIcon({ props, children }: View, style: Style) {
  const { minX = 0, minY = 0, vbWidth = style.width, vbHeight = style.height } = props;
  const area = [minX, minY, vbWidth, vbHeight].map(parseFloat).join(' ');
  const own = css({ ...style, color: colour(props.color) });
  return `<svg style="${own}" viewBox="${area}">${children.map(drawShape).join('')}</svg>`;
}

const moves = /^(translate[XY]|scale[XY]?|rotate)$/;

function styleOf(props: Props, box: { x: number; y: number; width: number; height: number }): Style {
  const style: Style = {
    left: px(box.x),
    top: px(box.y),
    width: px(box.width),
    height: px(box.height),
    background: colour(props.backgroundColor),
    opacity: props.opacity,
    overflow: ['hidden', 'scroll'].includes(props.overflow) ? 'hidden' : undefined,
    'z-index': props.zIndex,
    transform: (props.transform ?? [])
      .flatMap((one: object) => Object.entries(one))
      .filter(([name]: [string]) => moves.test(name))
      .map(([name, value]: [string, unknown]) => `${name}(${name.startsWith('translate') ? px(value) : value})`)
      .join(' '),
  };
  for (const side of ['Top', 'Right', 'Bottom', 'Left']) {
    const width = props[`border${side}Width`] ?? props.borderWidth;
    const line = colour(props[`border${side}Color`] ?? props.borderColor) ?? '#000';
    if (width) style[`border-${side.toLowerCase()}`] = `${width}px ${props.borderStyle ?? 'solid'} ${line}`;
  }
  const corners = ['TopLeft', 'TopRight', 'BottomRight', 'BottomLeft'];
  style['border-radius'] = corners.map((one) => px(props[`border${one}Radius`] ?? props.borderRadius ?? 0)).join(' ');
  return style;
}

/** The page for a browser that looks like the phone's screen, with what the system covers of it: its bars, the keyboard. */
export function drawScreen(
  views: Views,
  fonts: Fonts,
  { width, height, insets, bar, fontScale }: Hardware,
  keyboard: number,
) {
  function draw(view: View): string {
    const props = { ...view.props, ...views.ownOf(view) };
    if (props.display === 'none' || (view.name === 'RNSScreen' && props.activityState === 0)) return '';
    const style = styleOf(props, views.boxOf(view));
    if (isField(view) || isText(view)) return drawText(view, props, style, fontScale);
    if (view.name.startsWith('RNSVGSvgView')) return drawIcon(view, style);
    const sources: { uri?: string }[] = view.name.includes('Image') ? [props.source, props.src].flat() : [];
    const address = sources.find((source) => source?.uri)?.uri;
    const image = address ? `<img src="${escape(address)}" style="object-fit:${props.contentFit ?? 'cover'}">` : '';
    // Only the uppermost screen of a stack shows.
    const children = view.name === 'RNSScreenStack' ? view.children.slice(-1) : view.children;
    const content = children.map(draw).join('');
    const moved = props.scrolled ? `<div style="inset: -${props.scrolled}px 0 0">${content}</div>` : content;
    return `<div style="${css(style)}">${image}${moved}</div>`;
  }

  const faces = [...fonts.loaded].map(
    ([name, { data }]) => `@font-face{font-family:${name};src:url(data:font/ttf;base64,${data.toString('base64')})}`,
  );
  return `<!doctype html>
<meta charset="utf-8">
<style>
  ${faces.join('\n')}
  body { margin: 0; width: ${width}px; height: ${height}px; overflow: hidden; font-family: ${[...fonts.loaded.keys()][0]} }
  div, svg { position: absolute; box-sizing: border-box }
  img { width: 100%; height: 100% }
  .system { left: 0; width: 100%; background: rgba(0, 120, 255, 0.15); z-index: 9999999 }
</style>
${[...views.roots.values()].flat().map(draw).join('')}
<div class="system" style="top: 0; height: ${insets.top}px"></div>
<div class="system" style="bottom: 0; height: ${Math.max(bar, keyboard)}px"></div>`;
}
