import Svg, { Path } from 'react-native-svg';

import { color } from '@/ui';

const signs = {
  person:
    'M2 12a10 10 0 1 0 20 0a10 10 0 1 0 -20 0M9 10a3 3 0 1 0 6 0a3 3 0 1 0 -6 0M7 20.7V19a2 2 0 0 1 2-2h6a2 2 0 0 1 2 2v1.7',
  place:
    'M20 10c0 5-5.5 10.2-7.4 11.8a1 1 0 0 1-1.2 0C9.5 20.2 4 15 4 10a8 8 0 0 1 16 0M9 10a3 3 0 1 0 6 0a3 3 0 1 0 -6 0',
  time: 'M2 12a10 10 0 1 0 20 0a10 10 0 1 0 -20 0M12 6v6l4 2',
};

/** The small signs of a card. Each is one line: the kit's icons have several parts, and take longer to draw. */
export const CardSign = ({ sign }: { sign: keyof typeof signs }) => (
  <Svg width={14} height={14} viewBox="0 0 24 24">
    <Path
      d={signs[sign]}
      fill="none"
      stroke={color.neutralGray600}
      strokeWidth={2}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </Svg>
);
