/*
 * Hands 200 made-up issues to RowSpeed, with the real IssueCard to draw each one and, as textsOf,
 * the bare texts of the same card grouped by its rows.
 */
import { RowSpeed } from '@/ui/kit-page/speed-example';

import { IssueCard } from './issue-card';

/**
 * With a question, a site, a person and a due date, so that no row of the card is left empty. Only
 * the ID and the number differ.
 */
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

export const IssueCardSpeed = () => (
  <RowSpeed
    name={`${issues.length} issue cards`}
    rows={issues}
    draw={(issue) => <IssueCard issue={issue} onPress={nothing} onToggle={nothing} />}
    textsOf={({ issueSequenceID, site, status, questionText, assignedTo, type, dueDate }) => [
      [issueSequenceID],
      [site.name, status],
      [questionText],
      [assignedTo.name, type],
      [site.name, dueDate],
    ]}
  />
);
