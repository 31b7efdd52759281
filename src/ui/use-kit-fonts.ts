import { loadAsync } from 'expo-font';
import { useEffect, useState } from 'react';

import { fontFiles } from './font-files';

const longestWait = 3000;

/**
 * Loads the faces of the app's font. `isReady` comes at the latest after three seconds, and also when a face is missing:
 * texts are then drawn in the system's font. `error` is for the error report.
 */
export function useKitFonts(): { isReady: boolean; error?: Error } {
  const [isReady, setIsReady] = useState(false);
  const [error, setError] = useState<Error>();

  useEffect(() => {
    const draw = () => setIsReady(true);
    const timer = setTimeout(draw, longestWait);
    const loading = Object.entries(fontFiles).map(([name, { file }]) => loadAsync(name, file).catch(setError));
    void Promise.all(loading).then(draw);
    return () => clearTimeout(timer);
  }, []);

  return { isReady, error };
}
