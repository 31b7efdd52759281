import { createContext, useContext, useEffect } from 'react';

export const KeepSheetContext = createContext<(isKept: boolean) => void>(() => undefined);

/** A sheet that closes takes with it what is in it. While the calling component is there, it waits for its screen instead. */
export function useKeepSheet() {
  const keep = useContext(KeepSheetContext);
  useEffect(() => {
    keep(true);
    return () => keep(false);
  }, [keep]);
}
