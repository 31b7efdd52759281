import { Pressable, StyleSheet, Text, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { dayjs } from '@/domain/dates';
import { useI18nContext } from '@/i18n/i18n-context';
import { color, routerFonts } from '@/ui';
import { ClipboardCheckGlyph, DownloadGlyph, flagPath, MapPinGlyph } from '@/ui/glyphs';

import { type ReportSummaryLite } from './report-queries';

// Drawn without the kit's styles: a list has hundreds of rows, and scrolling must not wait for them.

interface Props {
  report: ReportSummaryLite;
  onDownload: (report: ReportSummaryLite) => void;
}

const flags = ['green', 'yellow', 'red'] as const;
/** Room for a flag with a count of three digits. */
const FLAG_WIDTH = 56;

/** All three are one drawing: three of them cost as much as the rest of the row. */
function Flags({ count }: { count: ReportSummaryLite['flagCount'] }) {
  const texts = useI18nContext().LL.questionnaire.flag;
  const names = flags.map((flag) => `${texts[flag]()}: ${count?.[flag] ?? '–'}`);
  return (
    <View role="img" aria-label={names.join(', ')} style={styles.flags}>
      <Svg width={FLAG_WIDTH * 3} height={18} style={StyleSheet.absoluteFill}>
        {flags.map((flag, place) => (
          <Path
            key={flag}
            d={flagPath}
            fill={color[`indicator${flag}`]}
            transform={`translate(${place * FLAG_WIDTH} 1) scale(0.667)`}
          />
        ))}
        <Path d={`M${FLAG_WIDTH - 10} 1v16m${FLAG_WIDTH}-16v16`} stroke={color.neutralGray300} />
      </Svg>
      {flags.map((flag) => (
        <Text key={flag} style={styles.count}>
          {count?.[flag]}
        </Text>
      ))}
    </View>
  );
}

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
            <Flags count={flagCount} />
            {!!scoreTotal && (
              <Text numberOfLines={1} style={styles.score}>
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
          <DownloadGlyph size={20} color={color.primary500} />
        </Pressable>
      </View>
      <View style={styles.line}>
        <MapPinGlyph size={14} color={color.neutralGray600} />
        <Text numberOfLines={1} style={[styles.caption, styles.wide]}>
          {siteName}
        </Text>
        {!!submittedAt && (
          <>
            <ClipboardCheckGlyph size={14} color={color.neutralGray600} />
            <Text style={styles.caption}>{dayjs(submittedAt).format('DD MMM YYYY, hh:mm A')}</Text>
          </>
        )}
      </View>
    </View>
  );
}

const text = { ...routerFonts.regular, lineHeight: 18, color: color.neutralGray800 };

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
  flags: { flexDirection: 'row', width: FLAG_WIDTH * 3 },
  count: { ...text, fontSize: 13, width: FLAG_WIDTH, paddingLeft: 20 },
  score: { ...text, fontSize: 13, flex: 1, minWidth: 0 },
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
