import { type ReactElement, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { Pressable, StyleSheet, Text as PlainText, View } from 'react-native';

import { Button, color, ListItem, Text, YStack } from '@/ui';

import { Example, Group } from './examples';

const mounts = 25;
const rows = Array.from({ length: 200 }, (_, place) => ({ title: `Site ${place}`, description: 'Open until 20:00' }));

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingVertical: 20 },
  column: { flex: 1, gap: 4 },
  title: { fontFamily: 'Poppins', fontSize: 14, lineHeight: 21, color: color.neutralGray800 },
  description: { fontFamily: 'Poppins', fontSize: 12, lineHeight: 18, color: color.neutralGray500 },
});

const press = () => undefined;

const kitRows = (
  <>
    {rows.map(({ title, description }) => (
      <ListItem key={title} onPress={press}>
        <YStack f={1} gap="$tw1">
          <ListItem.Text>{title}</ListItem.Text>
          <ListItem.Description>{description}</ListItem.Description>
        </YStack>
      </ListItem>
    ))}
  </>
);

const plainRows = (
  <>
    {rows.map(({ title, description }) => (
      <Pressable key={title} role="button" style={styles.row} onPress={press}>
        <View style={styles.column}>
          <PlainText style={styles.title}>{title}</PlainText>
          <PlainText style={styles.description} numberOfLines={2}>
            {description}
          </PlainText>
        </View>
      </Pressable>
    ))}
  </>
);

const median = (times: number[]) => times.sort((a, b) => a - b)[Math.floor(times.length / 2)] ?? NaN;

/** Mounts the same rows from the kit and from plain views, in turns. `npm run bench` reads the result. */
export function SpeedExample() {
  const place = useRef<View>(null);
  const [shown, setShown] = useState<ReactElement | null>(null);
  const [result, setResult] = useState('');

  const mount = (content: ReactElement) => {
    const start = performance.now();
    flushSync(() => setShown(content));
    // Makes the browser lay the rows out.
    (place.current as unknown as HTMLElement).getBoundingClientRect();
    const time = performance.now() - start;
    flushSync(() => setShown(null));
    return time;
  };

  const measure = async () => {
    const kit: number[] = [];
    const plain: number[] = [];
    for (let turn = 0; turn < mounts; turn++) {
      kit.push(mount(kitRows));
      plain.push(mount(plainRows));
      // The browser clears up between the turns, not within one.
      await new Promise((resolve) => setTimeout(resolve, 20));
    }
    const times = [median(kit), median(plain)].map((time) => `${time.toFixed(1)} ms`);
    setResult(`${rows.length} rows: ${times[0]}, from plain views ${times[1]}`);
  };

  return (
    <Group name="Speed">
      <Example about="The median time to mount list rows, beside the same rows from plain views and texts">
        <Button variant="outlined" onPress={() => void measure()}>
          Measure
        </Button>
        <Text testID="speed">{result}</Text>
      </Example>
      <View ref={place} style={{ height: 0, overflow: 'hidden' }}>
        {shown}
      </View>
    </Group>
  );
}
