import Svg, { Path, type SvgProps } from 'react-native-svg';

type Props = SvgProps & { size?: number };

function glyph(path: string) {
  return function Glyph({ size = 24, color = 'currentColor', ...props }: Props) {
    return (
      <Svg width={size} height={size} viewBox="0 0 24 24" {...props}>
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

function lineGlyph(path: string) {
  return function LineGlyph({ size = 24, color = 'currentColor' }: Props) {
    return (
      <Svg width={size} height={size} viewBox="0 0 24 24">
        <Path d={path} fill="none" stroke={color} strokeWidth={2} strokeLinecap="round" strokeLinejoin="round" />
      </Svg>
    );
  };
}

// Line icons of Lucide (lucide.dev, ISC License), each drawn at one go: in the rows of long lists their parts cost time.
export const MapPinGlyph = lineGlyph(
  'M20 10c0 4.993-5.539 10.193-7.399 11.799a1 1 0 0 1-1.202 0C9.539 20.193 4 14.993 4 10a8 8 0 0 1 16 0M15 10a3 3 0 1 1-6 0a3 3 0 0 1 6 0',
);
export const ClipboardCheckGlyph = lineGlyph(
  'M9 2h6a1 1 0 0 1 1 1v2a1 1 0 0 1-1 1H9a1 1 0 0 1-1-1V3a1 1 0 0 1 1-1M16 4h2a2 2 0 0 1 2 2v14a2 2 0 0 1-2 2H6a2 2 0 0 1-2-2V6a2 2 0 0 1 2-2h2M9 14l2 2 4-4',
);
export const DownloadGlyph = lineGlyph('M12 15V3M21 15v4a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2v-4M7 10l5 5 5-5');
