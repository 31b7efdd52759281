import ClipboardCheck from 'lucide-react-native/icons/clipboard-check';
import Download from 'lucide-react-native/icons/download';
import MapPin from 'lucide-react-native/icons/map-pin';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { dayjs } from '@/domain/dates';
import { useI18nContext } from '@/i18n/i18n-context';
import { color, routerFonts } from '@/ui';
import { FlagVariant } from '@/ui/glyphs';

import { type ReportSummaryLite } from './report-queries';

// Drawn without the kit's styles: a list has hundreds of rows, and scrolling must not wait for them.

interface Props {
  report: ReportSummaryLite;
  onDownload: (report: ReportSummaryLite) => void;
}

const flags = ['green', 'yellow', 'red'] as const;

/** One submitted report in the list. */
export function ReportListItem({ report, onDownload }: Props) {
  const { LL } = useI18nContext();
  const { scheduledDate, isAdhoc, questionnaireName, siteName, flagCount, scoreTotal, submittedAt } = report;
  const type = isAdhoc ? LL.schedule.type.adhoc() : LL.schedule.type.scheduled();
  return (
    <View style={styles.row}>
      <View style={styles.line}>
        <View style={styles.wide}>
          <Text style={styles.caption}>{[scheduledDate, type].filter(Boolean).join(' • ')}</Text>
          <Text numberOfLines={2} style={styles.title}>
            {questionnaireName}
          </Text>
          <View style={styles.line}>
            {flags.map((flag, index) => (
              <View
                key={flag}
                role="img"
                aria-label={`${LL.questionnaire.flag[flag]()}: ${flagCount?.[flag] ?? '–'}`}
                style={[styles.flag, index > 0 && styles.separated]}
              >
                <FlagVariant size={16} color={color[`indicator${flag}`]} />
                {flagCount?.[flag] !== undefined && <Text style={styles.count}>{flagCount[flag]}</Text>}
              </View>
            ))}
            {!!scoreTotal && (
              <Text numberOfLines={1} style={[styles.count, styles.score]}>
                {LL.common.score()}: <Text style={styles.strong}>{scoreTotal}</Text>
              </Text>
            )}
          </View>
        </View>
        <Pressable
          role="button"
          testID="report-download-btn"
          aria-label={[LL.common.download(), questionnaireName, siteName].filter(Boolean).join(' ')}
          style={({ pressed }) => [styles.button, pressed && styles.pressed]}
          onPress={() => onDownload(report)}
        >
          <Download size={20} color={color.primary500} />
        </Pressable>
      </View>
      <View style={styles.line}>
        <MapPin size={14} color={color.neutralGray600} />
        <Text numberOfLines={1} style={[styles.caption, styles.wide]}>
          {siteName}
        </Text>
        {!!submittedAt && (
          <>
            <ClipboardCheck size={14} color={color.neutralGray600} />
            <Text style={styles.caption}>{dayjs(submittedAt).format('DD MMM YYYY, hh:mm A')}</Text>
          </>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    gap: 6,
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderBottomWidth: 1,
    borderColor: color.neutralGray200,
    backgroundColor: color.shade0,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  wide: { flex: 1, minWidth: 0, gap: 4 },
  caption: { ...routerFonts.regular, fontSize: 12, lineHeight: 18, color: color.neutralGray600 },
  title: { ...routerFonts.bold, fontSize: 14, lineHeight: 21, color: color.neutralGray800 },
  flag: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 18 },
  separated: { marginLeft: 4, paddingLeft: 10, borderLeftWidth: 1, borderColor: color.neutralGray300 },
  count: { ...routerFonts.regular, fontSize: 13, lineHeight: 18, color: color.neutralGray800 },
  score: { flex: 1, minWidth: 0, marginLeft: 10 },
  strong: { ...routerFonts.bold },
  button: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    backgroundColor: color.primary50,
  },
  pressed: { backgroundColor: color.primary100 },
});
