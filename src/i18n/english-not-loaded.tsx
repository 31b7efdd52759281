import { useState } from 'react';
import { Button, Text, View } from 'react-native';

/**
 * Stands in for the whole app when its first texts can't be fetched, as in a browser whose network went away between
 * two files. There is no dictionary yet, hence the fixed words; the kit stands above this room, hence the plain look.
 */
export function EnglishNotLoaded({ onRetry }: { onRetry: () => Promise<void> }) {
  const [isTrying, setIsTrying] = useState(false);

  const retry = async () => {
    setIsTrying(true);
    await onRetry();
    setIsTrying(false);
  };

  return (
    <View style={{ flex: 1, justifyContent: 'center', padding: 24, gap: 16 }}>
      <Text accessibilityRole="header" style={{ fontSize: 20 }}>
        Tavelo couldn&apos;t load its texts
      </Text>
      <Text style={{ fontSize: 16 }}>
        Check your internet connection, then try again. If that doesn&apos;t help, close Tavelo and open it again.
      </Text>
      <Button title={isTrying ? 'Trying…' : 'Try again'} disabled={isTrying} onPress={() => void retry()} />
    </View>
  );
}
