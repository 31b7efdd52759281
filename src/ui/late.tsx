import { type ComponentType, useEffect, useState } from 'react';

const TRY_AGAIN_AFTER = 2_000;

/**
 * A part that opens with a press, with the scripts that only it needs. Until these are there it draws nothing: without a
 * network that may take a while, so `fetchAhead` brings them while the person reads. React's own `lazy` would hold the
 * part back for 300 ms, even when they are there.
 */
export function late<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  let loaded: ComponentType<Props> | undefined;
  return function Late(props: Props) {
    const [Part, setPart] = useState(() => loaded);
    useEffect(() => {
      if (Part) return undefined;
      let timer: ReturnType<typeof setTimeout> | undefined;
      let isGone = false;
      const bring = async () => {
        try {
          loaded = await load();
          if (!isGone) setPart(() => loaded);
        } catch {
          if (!isGone) timer = setTimeout(() => void bring(), TRY_AGAIN_AFTER);
        }
      };
      void bring();
      return () => {
        isGone = true;
        clearTimeout(timer);
      };
    }, [Part]);
    return Part ? <Part {...props} /> : null;
  };
}
