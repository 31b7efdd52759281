import Svg, { Path, type SvgProps } from 'react-native-svg';

type Props = SvgProps & { size?: number };

/** What a screen reader says for a picture. Browsers know the one property, drawings on phones only the other. */
export const pictureName = (name: string) => ({ 'aria-label': name, accessibilityLabel: name });

function glyph(path: string) {
  return function Glyph({ size = 24, color = 'currentColor', 'aria-label': name, ...props }: Props) {
    return (
      <Svg width={size} height={size} viewBox="0 0 24 24" {...(name && pictureName(name))} {...props}>
        <Path d={path} fill={color} />
      </Svg>
    );
  };
}

// Filled signs from Material Design Icons (pictogrammers.com, Apache License 2.0), which the line icons lack.
export const AlertCircle = glyph(
  'M13,13H11V7H13M13,17H11V15H13M12,2A10,10 0 0,0 2,12A10,10 0 0,0 12,22A10,10 0 0,0 22,12A10,10 0 0,0 12,2Z',
);
export const flagPath =
  'M6,3A1,1 0 0,1 7,4V4.88C8.06,4.44 9.5,4 11,4C14,4 14,6 16,6C19,6 20,4 20,4V12C20,12 19,14 16,14C13,14 13,12 11,12C8,12 7,14 7,14V21H5V4A1,1 0 0,1 6,3Z';
export const FlagVariant = glyph(flagPath);
