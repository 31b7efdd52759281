import { type ReactNode } from 'react';
import { StyleSheet, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import Svg, { Path } from 'react-native-svg';

// What the rows of long lists are made of. The libraries' own parts listen for gestures and layouts, which in a browser
// takes longer than to draw a row that asks for neither.

export interface PlainViewProps {
  /** From `StyleSheet.create`: a browser looks up each only once. */
  style: ViewStyle;
  children?: ReactNode;
}

/** For children that lie beside each other: one that lies on another needs a `View`. */
export const PlainView = (props: PlainViewProps) => <View {...props} />;

export interface PlainTextProps {
  /** As above. */
  style: TextStyle;
  /** In place of the style's own. */
  color?: string;
  numberOfLines?: 1 | 2;
  children?: ReactNode;
}

export const PlainText = ({ style, color, ...props }: PlainTextProps) => (
  <Text style={color ? [style, { color }] : style} {...props} />
);

/** Words in a `PlainText` that look different. */
export const PlainWords = ({ style, children }: Pick<PlainTextProps, 'style' | 'children'>) => (
  <Text style={style}>{children}</Text>
);

export interface Picture {
  width: number;
  height: number;
  /** The side of the square in which the paths are measured; without it, they are as large as the picture. */
  scale?: number;
  paths: readonly {
    d: string;
    fill?: string;
    stroke?: string;
    strokeWidth?: number;
    strokeLinecap?: 'round';
    strokeLinejoin?: 'round';
    transform?: string;
  }[];
}

export interface DrawingProps {
  /** Lie on the picture, in a row. */
  children?: ReactNode;
  /** What a screen reader says for the picture, instead of the children. */
  'aria-label'?: string;
}

/** Makes a component of a picture that is always the same. */
export const drawing = ({ width, height, scale, paths }: Picture) =>
  function Drawing({ children, 'aria-label': label }: DrawingProps) {
    const picture = (
      <Svg
        width={width}
        height={height}
        viewBox={`0 0 ${scale ?? width} ${scale ?? height}`}
        style={children ? StyleSheet.absoluteFill : undefined}
        accessibilityLabel={children ? undefined : label}
      >
        {paths.map((path, place) => (
          <Path key={place} fill="none" {...path} />
        ))}
      </Svg>
    );
    if (!children) return picture;
    return (
      <View role="img" aria-label={label} style={{ flexDirection: 'row', width }}>
        {picture}
        {children}
      </View>
    );
  };
