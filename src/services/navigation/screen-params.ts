import { useGlobalSearchParams, useLocalSearchParams, useNavigation, usePathname } from 'expo-router';
import { atom, useSetAtom } from 'jotai';
import { useCallback, useEffect, useRef } from 'react';

import { type Query, storedParam } from './href';

type RouteParams = Record<string, string | string[] | undefined>;

/**
 * The focused route's query as values; a screen without one leaves that of the screen before. Ids and free text are
 * read from `query` of `useRouter`: "0012" is 12 here. The screens of today read their address otherwise; it is there for
 * whoever calls it.
 */
export const screenParamsAtom = atom<Record<string, unknown>>({});

/** What the router itself keeps among the parameters. */
const routerKeys = new Set(['screen', 'params', 'initial', 'path']);

export function screenParams(params: Record<string, unknown>): Record<string, unknown> {
  return Object.fromEntries(
    Object.entries(params)
      .filter(([key, value]) => !routerKeys.has(key) && value !== '')
      .map(([key, value]) => [key, typeof value === 'string' ? textValue(value) : value]),
  );
}

function textValue(text: string): unknown {
  if (text.includes('{') && text.includes('}')) {
    try {
      return JSON.parse(text);
    } catch {
      return text;
    }
  }
  if (text === 'true' || text === 'false') {
    return text === 'true';
  }
  if (!Number.isNaN(Number(text))) {
    return Number(text);
  }
  switch (text) {
    case 'null':
      return null;
    case 'undefined':
      return undefined;
    case 'NaN':
      return NaN;
    default:
      return text.includes(',') ? text.split(',') : text;
  }
}

export function ScreenParamsAtomProvider() {
  const setScreenParams = useSetAtom(screenParamsAtom);
  // The router gives a new record at every draw; its text says whether anything changed.
  const params = JSON.stringify(useGlobalSearchParams());
  const pathname = usePathname();
  const lastPathname = useRef(pathname);

  useEffect(() => {
    const isOtherScreen = pathname !== lastPathname.current;
    lastPathname.current = pathname;
    if (params !== '{}' || !isOtherScreen) {
      setScreenParams(screenParams(JSON.parse(params)));
    }
  }, [params, pathname, setScreenParams]);

  return null;
}

/** Writes parameters into the calling screen's route, without opening a new screen. Undefined removes one. */
function useUpdateParams() {
  const navigation = useNavigation();
  return useCallback(
    (params: Query) =>
      navigation.setParams(
        Object.fromEntries(Object.entries(params).map(([name, value]) => [name, storedParam(value)])) as never,
      ),
    [navigation],
  );
}

function useParams() {
  return { params: useLocalSearchParams() as RouteParams, setParams: useUpdateParams() };
}

type ParamOptions<Value> = { initial?: Value; parse?: (raw: string | string[]) => Value };

function useParam<Value = string | string[] | undefined>(name: string, options: ParamOptions<Value> = {}) {
  const { params, setParams } = useParams();
  const raw = params[name];
  const value =
    raw === undefined ? (options.initial as Value) : options.parse ? options.parse(raw) : (raw as unknown as Value);
  const setValue = useCallback((next: Query[string]) => setParams({ [name]: next }), [name, setParams]);
  return [value, setValue] as const;
}

/** The parameters of one screen: as a cell for state outside the screen, and as operations of the screen itself. */
export function createParamAtom() {
  return { paramsAtom: atom((get) => get(screenParamsAtom)), useParam, useParams, useUpdateParams };
}
