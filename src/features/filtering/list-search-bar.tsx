import Settings2 from 'lucide-react-native/icons/settings-2';
import { useEffect, useEffectEvent, useState } from 'react';

import { useScheduleParams, useSearchParamController } from '@/audits/schedules/schedule-screen-controller';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useRouter } from '@/services/navigation/use-router';
import { Button, SearchBar, XStack, YStack } from '@/ui';

/** Milliseconds after the last keystroke. */
const PAUSE = 500;

/** The text in the field. The route gets it when typing pauses; a route that was changed elsewhere replaces it. */
function useSearchText() {
  const [search, setSearch] = useSearchParamController();
  const [text, setText] = useState(search);
  const [seen, setSeen] = useState(search);
  const [written, setWritten] = useState(search);

  if (search !== seen) {
    setSeen(search);
    // The route's echo of what was written may come after further keystrokes, which must stay.
    if (search !== written) {
      setWritten(search);
      setText(search);
    }
  }

  const write = useEffectEvent(() => {
    setWritten(text);
    setSearch(text);
  });
  useEffect(() => {
    if (text === written) return;
    const timer = setTimeout(() => write(), PAUSE);
    return () => clearTimeout(timer);
  }, [text, written]);

  return [text, setText] as const;
}

export function ListSearchBar() {
  const { LL } = useI18nContext();
  const { push } = useRouter();
  const { params } = useScheduleParams();
  const { runWithConnectivityCheck } = useConnectivity();
  const [text, setText] = useSearchText();

  // What was typed a moment ago isn't in the route yet.
  const openFilter = () =>
    push({ pathname: '/schedule/filter-option', query: { ...params, search: text || undefined } });
  return (
    <XStack ai="center" pr="$tw2">
      <YStack f={1}>
        <SearchBar search={text} onSearch={setText} placeholder={LL.schedule.schedule.search()} />
      </YStack>
      <Button
        variant="ghost"
        ml={-8}
        p="$tw3"
        aria-label={LL.common.filterSort()}
        onPress={runWithConnectivityCheck(openFilter)}
      >
        <Button.Icon>
          <Settings2 size={20} />
        </Button.Icon>
      </Button>
    </XStack>
  );
}
