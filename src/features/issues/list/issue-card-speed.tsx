import { Text, View } from 'react-native';

import { type Issue } from '@/domain/issue';
import { SpeedExample } from '@/ui/kit-page/speed-example';

import { IssueCard } from './issue-card';

const issues = Array.from({ length: 200 }, (_, place) => ({
  issueID: String(place),
  issueSequenceID: `JC-${place}`,
  type: 'report-scheduled',
  status: 'open' as const,
  severity: 'red' as const,
  priorityV2: { key: 'p0' },
  questionText: 'Are the aisles clear and wide enough for a pushchair?',
  site: { name: 'Corner Shop Kota Tua' },
  assignedTo: { key: 'ayu', name: 'Ayu Lestari' },
  dueDate: '2026-03-04T03:30:00.000Z',
  createdAt: '2026-03-01T03:30:00.000Z',
}));

const nothing = () => undefined;
/** The texts of a card in their rows. */
const rowsOf = ({ issueSequenceID, site, status, questionText, assignedTo, type, dueDate }: Issue) => [
  [issueSequenceID],
  [site?.name, status],
  [questionText],
  [assignedTo && assignedTo.name, type],
  [site?.name, dueDate],
];

/** Measures how fast a long list comes up. */
export const IssueCardSpeed = () => (
  <SpeedExample
    name={`${issues.length} issue cards`}
    content={
      <>
        {issues.map((issue) => (
          <IssueCard key={issue.issueID} issue={issue} onPress={nothing} onToggle={nothing} />
        ))}
      </>
    }
    plain={
      <>
        {issues.map((issue) => (
          <View key={issue.issueID} style={{ padding: 12 }}>
            {rowsOf(issue).map((texts, row) => (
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
