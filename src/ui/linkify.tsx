import { type ComponentProps, useMemo } from 'react';
import { Linking } from 'react-native';

import { splitLinks } from '@/domain/link-matcher';

import { Text } from './text';

interface Props extends Pick<ComponentProps<typeof Text>, 'numberOfLines' | 'onTextLayout'> {
  text: string;
}

/** A text whose web, mail and IP addresses open when they are pressed. */
export function Linkify({ text, ...props }: Props) {
  const pieces = useMemo(() => splitLinks(text), [text]);
  return (
    <Text {...props}>
      {pieces.map(({ text: piece, address }, place) =>
        address ? (
          <Text
            key={place}
            role="link"
            bold
            color="$tertiary600"
            textDecorationLine="underline"
            cursor="pointer"
            // A phone without a mail app opens none.
            onPress={() => void Linking.openURL(address).catch(() => undefined)}
          >
            {piece}
          </Text>
        ) : (
          piece
        ),
      )}
    </Text>
  );
}
