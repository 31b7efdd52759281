import { Text } from 'react-native';

import { look } from './look';
import { useEnteredError } from './open-question';

/** What is wrong with an answer, below its field. */
export function ErrorText() {
  const error = useEnteredError('answer');
  return error ? (
    <Text role="alert" style={look.error}>
      {error.message}
    </Text>
  ) : null;
}
