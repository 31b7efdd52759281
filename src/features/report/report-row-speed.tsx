import { Text, View } from 'react-native';

import { SpeedExample } from '@/ui/kit-page/speed-example';

import { ReportListItem } from './report-list-item';

const reports = Array.from({ length: 200 }, (_, place) => ({
  scheduledDate: '04 Mar 2026',
  questionnaireName: `Store Standards Audit ${place}`,
  siteName: 'Corner Shop Kota Tua',
  flagCount: { green: 12, yellow: 1, red: 0 },
  scoreTotal: 20,
  submittedAt: '2026-03-04T03:30:00.000Z',
}));

const nothing = () => undefined;

/** Measures how fast a long list comes up. */
export const ReportRowSpeed = () => (
  <SpeedExample
    name={`${reports.length} report rows`}
    content={
      <>
        {reports.map((report) => (
          <ReportListItem key={report.questionnaireName} report={report} onDownload={nothing} />
        ))}
      </>
    }
    plain={
      <>
        {reports.map(({ scheduledDate, questionnaireName, siteName, flagCount, scoreTotal, submittedAt }) => (
          <View key={questionnaireName} style={{ padding: 12 }}>
            {[
              [scheduledDate],
              [questionnaireName],
              [...Object.values(flagCount), scoreTotal],
              [siteName, submittedAt],
            ].map((texts, row) => (
              <View key={row} style={{ flexDirection: 'row', gap: 6 }}>
                {texts.map((text, place) => (
                  <Text key={place}>{text}</Text>
                ))}
              </View>
            ))}
          </View>
        ))}
      </>
    }
  />
);
