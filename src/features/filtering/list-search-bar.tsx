import Settings2 from 'lucide-react-native/icons/settings-2';
import { type PropsWithChildren, useEffect, useEffectEvent, useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { Button, SearchBar, XStack, YStack } from '@/ui';

/** Milliseconds after the last keystroke. */
const PAUSE = 500;

/** The route parameter that holds the text, and its setter. */
type SearchParam = readonly [string, (text: string) => void];

/** The text in the field. The route gets it when typing pauses; a route that was changed elsewhere replaces it. */
function useSearchText([search, setSearch]: SearchParam) {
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

interface Props {
  param: SearchParam;
  placeholder: string;
  /** Gets the text of the field: what was typed a moment ago isn't in the route yet. Without it, there is no button. */
  openFilter?: (search: string | undefined) => void;
  /** The id of that button, for tests. */
  filterID?: string;
  /** The person came to type. */
  hasFocus?: boolean;
}

/** The search field of a list, beside the button that opens its filter screen, and others. */
export function ListSearchBar({
  param,
  placeholder,
  openFilter,
  filterID,
  hasFocus,
  children,
}: PropsWithChildren<Props>) {
  const { LL } = useI18nContext();
  const { runWithConnectivityCheck } = useConnectivity();
  const [text, setText] = useSearchText(param);
  return (
    <XStack ai="center" pr="$tw2">
      <YStack f={1}>
        <SearchBar search={text} onSearch={setText} placeholder={placeholder} autoFocus={hasFocus} />
      </YStack>
      {openFilter && (
        <Button
          variant="ghost"
          ml={-8}
          p="$tw3"
          testID={filterID}
          aria-label={LL.common.filterSort()}
          onPress={runWithConnectivityCheck(() => openFilter(text || undefined))}
        >
          <Button.Icon>
            <Settings2 size={20} />
          </Button.Icon>
        </Button>
      )}
      {children}
    </XStack>
  );
}
