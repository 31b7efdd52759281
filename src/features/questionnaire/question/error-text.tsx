import { Text } from 'react-native';

import { look } from './look';
import { useEnteredError } from './open-question';

/** What is wrong with a field, below it. */
export function ErrorText({ field }: { field: 'answer' | 'comment' }) {
  const error = useEnteredError(field);
  return error ? (
    <Text role="alert" style={look.error}>
      {error.message}
    </Text>
  ) : null;
}
