import { StyleSheet, type ViewStyle } from 'react-native';

import { IssuePriorityTypeEnum } from '@/features/issues/data/issue-enums';
import { useI18nContext } from '@/i18n/i18n-context';
import { color } from '@/ui';
import { drawing, PlainView } from '@/ui/plain-views';

const { HIGH, LOW } = IssuePriorityTypeEnum;

const chevrons = (count: number) => {
  // 6 apart, in the middle of the 24 that the picture is high.
  const top = 9 - 3 * (count - 1);
  const d = Array.from({ length: count }, (_, index) => `M6 ${top + 6 * (index + 1)}l6 -6 6 6`).join('');
  return drawing({
    width: 16,
    height: 16,
    scale: 24,
    paths: [{ d, stroke: color.shade0, strokeWidth: 2.5, strokeLinecap: 'round' }],
  });
};

const badge = {
  width: 20,
  height: 20,
  borderRadius: 4,
  alignItems: 'center',
  justifyContent: 'center',
} as const;

const styles = StyleSheet.create({
  high: { ...badge, backgroundColor: color.indicatorred },
  medium: { ...badge, backgroundColor: color.secondary900 },
  low: { ...badge, backgroundColor: color.indicatoryellow },
  quiet: { ...badge, backgroundColor: color.neutralGray400 },
});

const medium = { name: 'medium', style: styles.medium, Chevrons: chevrons(2) } as const;
/** The more chevrons, the more urgent. One that isn't here counts as medium. */
const looks: {
  [priority in string]?: { name: 'high' | 'medium' | 'low'; style: ViewStyle; Chevrons: typeof medium.Chevrons };
} = {
  [HIGH]: { name: 'high', style: styles.high, Chevrons: chevrons(3) },
  [LOW]: { name: 'low', style: styles.low, Chevrons: chevrons(1) },
};

interface Props {
  priority?: string;
  /** Grey, as a choice that isn't made. */
  isQuiet?: boolean;
  /** Without texts beside it, a screen reader has to say what it means. */
  isAlone?: boolean;
}

export function PriorityBadge({ priority = '', isQuiet, isAlone }: Props) {
  const { LL } = useI18nContext();
  const { name, style, Chevrons } = looks[priority] ?? medium;
  return (
    <PlainView style={isQuiet ? styles.quiet : style}>
      <Chevrons aria-label={isAlone ? `${LL.issue.issues.filter.priority()}: ${LL.common[name]()}` : undefined} />
    </PlainView>
  );
}
