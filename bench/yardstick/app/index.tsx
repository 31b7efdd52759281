import { Text } from 'react-native';

/** What the router alone costs: Tavelo can't open faster than this. */
export default function EmptyScreen() {
  return <Text>Yardstick</Text>;
}
