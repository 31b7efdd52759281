/*
 * Measures in the browser how long the kit's rows take to mount, against plain views with the same
 * texts. `SpeedExample` does the work: a press mounts both versions in turns into a hidden view,
 * times each mount and writes the two medians as text. `ListRowSpeed` feeds it the kit's list
 * rows, and `RowSpeed` any rows that a feature can draw. It needs `react-dom` and a real DOM
 * element, so it measures only on the web.
 */
import { Fragment, type ReactElement, type ReactNode, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { Pressable, StyleSheet, Text as PlainText, View } from 'react-native';

import { Button, color, ListItem, Text, YStack } from '@/ui';

import { Example } from './examples';

/**
 * Each turn mounts both versions, which makes 150 timed mounts, and the pauses alone add 75 × 20
 * ms = 1.5 s.
 */
const mounts = 75;
/**
 * The number makes each title unique, from "Site 0" to "Site 199", so titles can serve as keys.
 */
const rows = Array.from({ length: 200 }, (_, place) => ({ title: `Site ${place}`, description: 'Open until 20:00' }));

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingVertical: 20 },
  column: { flex: 1, gap: 4 },
  title: { fontFamily: 'Poppins', fontSize: 14, lineHeight: 21, color: color.neutralGray800 },
  description: { fontFamily: 'Poppins', fontSize: 12, lineHeight: 18, color: color.neutralGray500 },
});

/**
 * Does nothing, but has to be there: `ListItem` draws its pressable frame only when it gets an
 * `onPress`.
 */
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

/**
 * Has the same texts, role, press handler and two-line limit as `kitRows`, so that the difference
 * in time comes from the kit and not from the content.
 */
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

/**
 * Sorts the given array in place, by number, since the default order would put 10 before 9. Of 75
 * times it takes index 37, with 37 on either side. For an even count it is the upper of the middle
 * two, and for an empty array `NaN`.
 */
const median = (times: number[]) => times.sort((a, b) => a - b)[Math.floor(times.length / 2)] ?? NaN;

interface Props {
  /** What is mounted, as "200 list rows". */
  name: string;
  content: ReactElement;
  /** The same texts in plain views. */
  plain: ReactElement;
}

/** Mounts the same things as the app has them and from plain views, in turns. `npm run bench` reads the result. */
export function SpeedExample({ name, content, plain }: Props) {
  const place = useRef<View>(null);
  // `null` between two mounts, so each mount starts from an empty place.
  const [shown, setShown] = useState<ReactElement | null>(null);
  const [result, setResult] = useState('');

  // `flushSync` makes React draw before the next line runs; otherwise the clock would stop with
  // the update still waiting. Emptying the place comes after the time is taken, so taking the rows
  // down counts for neither version.
  const mount = (element: ReactElement) => {
    const start = performance.now();
    flushSync(() => setShown(element));
    // Makes the browser lay it out.
    (place.current as unknown as HTMLElement).getBoundingClientRect();
    const time = performance.now() - start;
    flushSync(() => setShown(null));
    return time;
  };

  // Taking turns spreads a slow spell of the machine over both versions, instead of putting it on
  // one.
  const measure = async () => {
    const own: number[] = [];
    const yardstick: number[] = [];
    for (let turn = 0; turn < mounts; turn++) {
      own.push(mount(content));
      yardstick.push(mount(plain));
      // The browser clears up between the turns, not within one.
      await new Promise((resolve) => setTimeout(resolve, 20));
    }
    // Rounds to one decimal, so 12.34 becomes "12.3 ms". The text changes only after the last
    // turn; until then an earlier result stays.
    const times = [median(own), median(yardstick)].map((time) => `${time.toFixed(1)} ms`);
    setResult(`${name}: ${times[0]}, from plain views ${times[1]}`);
  };

  return (
    <Example about={`The median time to mount ${name}, beside the same texts in plain views`}>
      <Button variant="outlined" onPress={() => void measure()}>
        {`Measure ${name}`}
      </Button>
      <Text testID="speed">{result}</Text>
      <View ref={place} style={{ height: 0, overflow: 'hidden' }}>
        {shown}
      </View>
    </Example>
  );
}

export const ListRowSpeed = () => (
  <SpeedExample name={`${rows.length} list rows`} content={kitRows} plain={plainRows} />
);

/**
 * `textsOf` gives one inner array for each line: `[['A', 'B'], ['C']]` puts A and B side by side
 * and C below them.
 */
interface RowSpeedProps<Row> {
  /** As "200 issue cards". */
  name: string;
  rows: Row[];
  /**
   * Called for each row whenever `RowSpeed` renders, outside the timed part. What it returns needs
   * no key, because the place in the list is used.
   */
  draw: (row: Row) => ReactElement;
  /** What stands in a row, line by line. */
  textsOf: (row: Row) => ReactNode[][];
}

/** Measures how fast a long list of a feature comes up. */
export const RowSpeed = <Row,>({ name, rows, draw, textsOf }: RowSpeedProps<Row>) => (
  <SpeedExample
    name={name}
    content={
      <>
        {rows.map((row, place) => (
          <Fragment key={place}>{draw(row)}</Fragment>
        ))}
      </>
    }
    plain={
      <>
        {rows.map((row, place) => (
          <View key={place} style={{ padding: 12 }}>
            {textsOf(row).map((texts, line) => (
              <View key={line} style={{ flexDirection: 'row', gap: 6 }}>
                {texts.map((text, index) => (
                  <PlainText key={index}>{text}</PlainText>
                ))}
              </View>
            ))}
          </View>
        ))}
      </>
    }
  />
);
