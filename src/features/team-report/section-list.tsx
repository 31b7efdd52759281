/*
 * Lists the sections of a team audit as required and optional ones, and opens a sheet for the one
 * that is pressed. Only the index of the open section is kept as state. The section itself is
 * looked up in the newest list at each render, so the sheet follows what the polls bring. Rows get
 * their label, their dimming and their answer to a press from the same facts: the section, the
 * auditor and the connection.
 */
import Check from 'lucide-react-native/icons/check';
import Plus from 'lucide-react-native/icons/plus';
import { useState } from 'react';

import { TeamAuditError } from '@/audits/team/team-audit-error';
import { type TeamSection } from '@/audits/team/team-records';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { Caption, Circle, color, ListItem, Spinner, Text, YStack } from '@/ui';

import { Avatar } from './avatar';
import { SectionSheet } from './section-sheet';
import { getProgressLabel, isOutOfReach } from './section-state';
import { useFailureToast } from './use-failure-toast';
import { useAuditor, useMemberColors, useSections } from './use-lobby';

/** The parts of the audit: who has each, and how far it is. */
export function SectionList({ reportID }: { reportID: string }) {
  const texts = useI18nContext().LL.schedule.schedule.teamAudit;
  // A poll that fails changes nothing: the next one comes soon.
  const { data: sections, isLoading, isError } = useSections(reportID);
  const [openIndex, setOpenIndex] = useState<number>();
  if (isLoading) return <Spinner size="large" py="$tw16" />;
  if (!sections) return <Text p="$tw4">{isError ? texts.errorSections() : texts.noSections()}</Text>;
  // Both groups stay even if one is empty: its title is then followed by the text that there are
  // no sections.
  const groups = [
    { title: texts.required(), items: sections.filter(({ required }) => required) },
    { title: texts.optional(), items: sections.filter(({ required }) => !required) },
  ];
  return (
    <>
      {groups.map((group) => (
        <SectionGroup key={group.title} {...group} reportID={reportID} onOpen={setOpenIndex} />
      ))}
      <SectionSheet
        reportID={reportID}
        section={sections.find(({ sectionIdx }) => sectionIdx === openIndex)}
        onClose={() => setOpenIndex(undefined)}
      />
    </>
  );
}

interface GroupProps {
  title: string;
  items: TeamSection[];
  reportID: string;
  /**
   * Gets the sectionIdx of the section, not its position in the group, as the sheet is looked up
   * by it.
   */
  onOpen: (index: number) => void;
}

function SectionGroup({ title, items, reportID, onOpen }: GroupProps) {
  const texts = useI18nContext().LL.schedule.schedule.teamAudit;
  const { userID } = useAuditor(reportID);
  const { isOffline } = useConnectivity();
  const colors = useMemberColors(reportID);
  const tellFailure = useFailureToast();
  // Uses the same check as the dimming, so a row that looks out of reach can't be opened. The row
  // still takes the press, so that the auditor is told why.
  const open = (section: TeamSection) => {
    if (isOutOfReach(section, userID, isOffline)) tellFailure(new TeamAuditError('offlineAccessRestricted'), '');
    else onOpen(section.sectionIdx);
  };
  return (
    <YStack gap="$tw2">
      <Text bold>{title}</Text>
      {items.length === 0 && <Text>{texts.noSections()}</Text>}
      {items.map((section) => {
        const isDimmed = isOutOfReach(section, userID, isOffline);
        return (
          <ListItem
            key={section.sectionIdx}
            bg="$shade0"
            br="$tw3"
            py="$tw3"
            opacity={isDimmed ? 0.8 : 1}
            onPress={() => open(section)}
          >
            {section.displayName ? (
              <Avatar {...section} color={colors?.[section.userID]} />
            ) : (
              <Circle size={40} bg="$neutralGray200">
                <Plus size={20} color={color.neutralGray800} />
              </Circle>
            )}
            <YStack f={1} miw={0}>
              <Text bold numberOfLines={2}>
                {section.sectionName}
              </Text>
              <Caption fontWeight="$regular" color={isDimmed ? '$neutralGray400' : '$neutralGray600'}>
                {texts[getProgressLabel(section, userID, isOffline)]()}
              </Caption>
            </YStack>
            <ProgressRing {...section} />
          </ListItem>
        );
      })}
    </YStack>
  );
}

const DONE = '#8BC34A';

/**
 * Each bound belongs to the colour above it: 30 is already yellow, and 60 already has the colour
 * of a finished section. The value isn't rounded here, so 29.6 reads as 30% in the ring but keeps
 * the colour for less than 30.
 */
function getRingColor(percentage: number) {
  if (percentage === 0) return '$neutralGray300';
  if (percentage < 30) return '#FFA07A';
  return percentage < 60 ? '#F7DC6F' : DONE;
}

/**
 * Submission counts before the percentage: a section submitted at 50 shows the check mark, while
 * one at 100 that isn't submitted still shows its number in a ring.
 */
function ProgressRing({ percentage, isSubmitted }: Pick<TeamSection, 'percentage' | 'isSubmitted'>) {
  return isSubmitted ? (
    <Circle size={44} bg={DONE} opacity={0.8}>
      <Check size={20} color={color.shade0} />
    </Circle>
  ) : (
    <Circle size={44} borderWidth={3} boc={getRingColor(percentage)}>
      <Caption fontWeight="$regular" fontSize={11}>
        {Math.round(percentage)}%
      </Caption>
    </Circle>
  );
}
