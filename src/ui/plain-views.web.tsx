/*
 * Draws the plain views, texts and pictures as bare HTML elements with classes from the library's
 * style sheet. Each style is resolved to class names once and then remembered by its identity, on
 * top of the base look for its kind of element. Pictures become a background image, built once
 * when the component is made, and go through the same class lookup as views.
 */
import { StyleSheet } from 'react-native';

import { type DrawingProps, type Picture, type PlainTextProps, type PlainViewProps } from './plain-views';

/** The browser's `StyleSheet` also takes what only CSS knows, and finds the classes of styles. */
const { create } = StyleSheet as unknown as { create: <Styles>(styles: Styles) => Styles };
/**
 * Only the class names are taken from the result. A style that wasn't made by the style sheet's
 * create would come back as inline style beside them and be lost.
 */
const findClasses = StyleSheet as unknown as (styles: object[]) => [classes: string];

/** What the library gives each view and text. `$raw` makes one class of it, which gives way to all others. */
const base = create({
  view$raw: {
    alignContent: 'flex-start',
    border: '0 solid black',
    boxSizing: 'border-box',
    display: 'flex',
    flexDirection: 'column',
    flexShrink: 0,
    minHeight: 0,
    minWidth: 0,
  },
  text$raw: {
    boxSizing: 'border-box',
    color: 'black',
    font: '14px System',
    textAlign: 'start',
    whiteSpace: 'pre-wrap',
    wordWrap: 'break-word',
  },
  1: { maxWidth: '100%', overflow: 'hidden', textOverflow: 'ellipsis', whiteSpace: 'nowrap', wordWrap: 'normal' },
  2: {
    WebkitLineClamp: 2,
    display: '-webkit-box',
    maxWidth: '100%',
    overflow: 'clip',
    textOverflow: 'ellipsis',
    WebkitBoxOrient: 'vertical',
  },
});

/**
 * Looks further back win, so the caller's style overrides the base. The memory is keyed by the
 * style object itself: one made anew at each draw is resolved each time, but the weak map lets it
 * go afterwards.
 */
function classFinder(...looks: object[]) {
  const known = new WeakMap<object, string>();
  return (style: object) => {
    let classes = known.get(style);
    // Compared with undefined, so that an empty class string also counts as known.
    if (classes === undefined) known.set(style, (classes = findClasses([...looks, style])[0]));
    return classes;
  };
}

const viewClasses = classFinder(base.view$raw);
/**
 * One finder for each line limit, because the same style leads to different classes under each and
 * a shared memory would mix them up.
 */
const textClasses = {
  any: classFinder(base.text$raw),
  1: classFinder(base.text$raw, base[1]),
  2: classFinder(base.text$raw, base[2]),
};
/**
 * Has no base look, so the words take what they don't set from the text around them.
 */
const wordsClasses = classFinder();

export const PlainView = ({ style, children }: PlainViewProps) => <div className={viewClasses(style)}>{children}</div>;

/**
 * The colour is set inline, where it wins over the classes and needs no new style object to be
 * resolved.
 */
export const PlainText = ({ style, color, numberOfLines, children }: PlainTextProps) => (
  <div dir="auto" className={textClasses[numberOfLines ?? 'any'](style)} style={color ? { color } : undefined}>
    {children}
  </div>
);

export const PlainWords = ({ style, children }: Pick<PlainTextProps, 'style' | 'children'>) => (
  <span className={wordsClasses(style)}>{children}</span>
);

/**
 * Turns strokeWidth with the value 2 into stroke-width="2", since SVG text wants hyphens where
 * React uses capitals. The space in front parts it from what comes before.
 */
const toAttribute = ([name, value]: [string, string | number]) =>
  ` ${name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)}="${value}"`;

/** The picture as a background: as elements of the page it would take more time than all texts of a row. */
export function drawing({ width, height, scale, paths }: Picture) {
  // The default fill comes first, so a path's own fill replaces it.
  const shapes = paths.map(
    (path) =>
      `<path${Object.entries({ fill: 'none', ...path })
        .map(toAttribute)
        .join('')}/>`,
  );
  // A scale of 24 at a width and height of 16 draws the paths at two thirds of their size.
  const size = `width="${width}" height="${height}" viewBox="0 0 ${scale ?? width} ${scale ?? height}"`;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" ${size}>${shapes.join('')}</svg>`;
  // Made outside the component, so all its instances share one style object and the classes are
  // found once. Encoding is needed because a "#" in a colour would otherwise end the image's
  // address.
  const { look } = create({
    look: {
      flexDirection: 'row',
      width,
      minHeight: height,
      backgroundImage: `url("data:image/svg+xml,${encodeURIComponent(svg)}")`,
      backgroundRepeat: 'no-repeat',
    },
  });
  // Without a label there is no image role, so a screen reader gets only the children.
  return ({ children, 'aria-label': label }: DrawingProps) => (
    <div role={label && 'img'} aria-label={label} className={viewClasses(look)}>
      {children}
    </div>
  );
}
