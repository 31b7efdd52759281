import { ScrollView } from 'tamagui';

import { type MentionCandidate } from '@/domain/mentions';

import { ListItem } from './list-item';

interface Props {
  candidates: readonly MentionCandidate[];
  /** What was typed of the name; nothing while nobody is being mentioned. */
  keyword?: string;
  onSuggestionPress: (candidate: MentionCandidate) => void;
}

/** Offers those whose name holds what was typed. */
export function SuggestionsList({ candidates, keyword, onSuggestionPress }: Props) {
  if (keyword === undefined) return null;
  const wanted = keyword.toLocaleLowerCase();
  const found = candidates.filter(({ name }) => name.toLocaleLowerCase().includes(wanted));
  if (found.length === 0) return null;
  return (
    <ScrollView mah={200} keyboardShouldPersistTaps="always" br="$tw1" bw={1} boc="$neutralGray200">
      {found.map((candidate) => (
        <ListItem key={candidate.id} py="$tw3" onPress={() => onSuggestionPress(candidate)}>
          <ListItem.Text>{candidate.name}</ListItem.Text>
        </ListItem>
      ))}
    </ScrollView>
  );
}
