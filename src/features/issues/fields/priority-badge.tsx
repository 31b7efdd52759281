import { View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { IssuePriorityTypeEnum } from '@/features/issues/data/issue-enums';
import { color } from '@/ui';

const { HIGH, LOW } = IssuePriorityTypeEnum;

/** The more chevrons, the more urgent. One that isn't here counts as medium. */
const looks: { [priority in string]?: { fill: string; chevrons: number } } = {
  [HIGH]: { fill: color.indicatorred, chevrons: 3 },
  [LOW]: { fill: color.indicatoryellow, chevrons: 1 },
};

interface Props {
  priority?: string;
  /** Grey, as a choice that isn't made. */
  isQuiet?: boolean;
}

export function PriorityBadge({ priority = '', isQuiet }: Props) {
  const { fill, chevrons } = looks[priority] ?? { fill: color.secondary900, chevrons: 2 };
  // 6 apart, in the middle of the 24 that the picture is high.
  const top = 9 - 3 * (chevrons - 1);
  const path = Array.from({ length: chevrons }, (_, index) => `M6 ${top + 6 * (index + 1)}l6 -6 6 6`).join('');
  return (
    <View
      style={{
        width: 20,
        height: 20,
        borderRadius: 4,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: isQuiet ? color.neutralGray400 : fill,
      }}
    >
      <Svg width={16} height={16} viewBox="0 0 24 24">
        <Path d={path} fill="none" stroke={color.shade0} strokeWidth={2.5} strokeLinecap="round" />
      </Svg>
    </View>
  );
}
