/*
 * Draws one row of the report list: date and type, questionnaire, flag counts, score, place and
 * time of submission, with a button for the report's file. The row keeps no state and fetches
 * nothing; it formats what it is given and hands the whole report back through onDownload when the
 * button is pressed. Pictures and styles are made once at module level and shared by all rows.
 */
import { Pressable, StyleSheet } from 'react-native';

import { dayjs } from '@/domain/dates';
import { useI18nContext } from '@/i18n/i18n-context';
import { color, routerFonts } from '@/ui';
import { flagPath } from '@/ui/glyphs';
import { lineSign, mapPin } from '@/ui/line-sign';
import { drawing, PlainText, PlainView, PlainWords } from '@/ui/plain-views';

import { type ReportSummaryLite } from './report-queries';

// Drawn without the kit's styles: a list has hundreds of rows, and scrolling must not wait for them.

interface Props {
  report: ReportSummaryLite;
  /**
   * Called also for a report that has no downloadUrl yet, so the receiver has to deal with that
   * case.
   */
  onDownload: (report: ReportSummaryLite) => void;
}

/**
 * The order sets the place of each flag in the picture, of its count and of its spoken name. Each
 * entry is also a key of flagCount and of the flag texts, and the end of a colour's name. The
 * picture is laid out for exactly three: flags start at x 0, 56 and 112, with dividers at 46 and
 * 102, so another flag needs a new width and divider too.
 */
const flags = ['green', 'yellow', 'red'] as const;
/** Room for a flag with a count of three digits. */
const FLAG_WIDTH = 56;

/** All three at once: a drawing for each would cost as much as the rest of the row. */
const FlagPicture = drawing({
  width: FLAG_WIDTH * 3,
  height: 18,
  paths: [
    ...flags.map((flag, place) => ({
      d: flagPath,
      fill: color[`indicator${flag}`],
      transform: `translate(${place * FLAG_WIDTH} 1) scale(0.667)`,
    })),
    { d: `M${FLAG_WIDTH - 10} 1v16m${FLAG_WIDTH}-16v16`, stroke: color.neutralGray300 },
  ],
});

/**
 * The label carries the names that the picture shows only as colours. A missing count is a dash in
 * the label and blank on the screen, while a count of 0 is kept in both, because ?? replaces only
 * null and undefined.
 */
function Flags({ count }: { count: ReportSummaryLite['flagCount'] }) {
  const texts = useI18nContext().LL.questionnaire.flag;
  const names = flags.map((flag) => `${texts[flag]()}: ${count?.[flag] ?? '–'}`);
  return (
    <FlagPicture aria-label={names.join(', ')}>
      {flags.map((flag) => (
        <PlainText key={flag} style={styles.count}>
          {count?.[flag]}
        </PlainText>
      ))}
    </FlagPicture>
  );
}

// Icons of Lucide (lucide.dev, ISC License), each as one path.
const DownloadSign = lineSign(20, color.primary500, 'M12 15V3M21 15v4a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2v-4M7 10l5 5 5-5');
/**
 * The signs are components, so they must be made out here. Made inside the row, each render would
 * yield a new component type, and React would mount the drawing anew.
 */
const PlaceSign = lineSign(14, color.neutralGray600, mapPin);
const SubmittedSign = lineSign(
  14,
  color.neutralGray600,
  'M9 2h6a1 1 0 0 1 1 1v2a1 1 0 0 1-1 1H9a1 1 0 0 1-1-1V3a1 1 0 0 1 1-1M16 4h2a2 2 0 0 1 2 2v14a2 2 0 0 1-2 2H6a2 2 0 0 1-2-2V6a2 2 0 0 1 2-2h2M9 14l2 2 4-4',
);

/** One submitted report in the list. */
export function ReportListItem({ report, onDownload }: Props) {
  const { LL } = useI18nContext();
  const { scheduledDate, isAdhoc, questionnaireName, siteName, flagCount, scoreTotal, submittedAt } = report;
  // A missing isAdhoc counts as scheduled. Without a scheduledDate the caption is the type alone,
  // with no bullet before it, because empty parts are filtered out before the join.
  const type = isAdhoc ? LL.schedule.type.adhoc() : LL.schedule.type.scheduled();
  // The double negation before the score turns 0 into false, which React skips; a bare 0 would be
  // drawn as text directly inside a view. So a total of 0 shows no score, just like a missing one.
  return (
    <PlainView style={styles.row}>
      <PlainView style={styles.line}>
        <PlainView style={styles.wide}>
          <PlainText style={styles.caption}>{[scheduledDate, type].filter(Boolean).join(' • ')}</PlainText>
          <PlainText numberOfLines={2} style={styles.title}>
            {questionnaireName}
          </PlainText>
          <PlainView style={styles.counts}>
            <Flags count={flagCount} />
            {!!scoreTotal && (
              <PlainText numberOfLines={1} style={styles.score}>
                {LL.common.score()}: <PlainWords style={styles.strong}>{scoreTotal}</PlainWords>
              </PlainText>
            )}
          </PlainView>
        </PlainView>
        <Pressable
          role="button"
          testID="report-download-btn"
          aria-label={[LL.common.download(), questionnaireName, siteName].filter(Boolean).join(' ')}
          style={({ pressed }) => [styles.button, pressed && styles.pressed]}
          onPress={() => onDownload(report)}
        >
          <DownloadSign />
        </Pressable>
      </PlainView>
      <PlainView style={styles.line}>
        <PlaceSign />
        <PlainText numberOfLines={1} style={styles.site}>
          {siteName}
        </PlainText>
        {!!submittedAt && (
          <>
            <SubmittedSign />
            <PlainText style={styles.caption}>{dayjs(submittedAt).format('DD MMM YYYY, hh:mm A')}</PlainText>
          </>
        )}
      </PlainView>
    </PlainView>
  );
}

const caption = { ...routerFonts.regular, fontSize: 12, lineHeight: 18, color: color.neutralGray600 };
/**
 * Has no fontSize, so each style that spreads it sets its own.
 */
const text = { ...routerFonts.regular, lineHeight: 18, color: color.neutralGray800 };

/**
 * In wide and site, minWidth 0 lets the text shrink below its natural width, so that a long name
 * wraps or is cut instead of pushing its neighbours out. A count is as wide as FLAG_WIDTH to stay
 * in step with the flags, and its left padding of 20 keeps the number clear of the flag.
 */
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
  // A score with a long word before it has a line of its own.
  counts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6 },
  wide: { flex: 1, minWidth: 0, gap: 4 },
  caption,
  site: { ...caption, flex: 1, minWidth: 0 },
  title: { ...routerFonts.bold, fontSize: 14, lineHeight: 21, color: color.neutralGray800 },
  count: { ...text, fontSize: 13, width: FLAG_WIDTH, paddingLeft: 20 },
  score: { ...text, fontSize: 13 },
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
