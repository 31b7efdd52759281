/*
 * Splits a text into pieces and draws those with an address as pressable links inside one
 * surrounding text, so that lines wrap as in a plain one.
 */
import { type ComponentProps, useMemo } from 'react';

import { splitLinks } from '@/domain/link-matcher';

import { useOpenAddress } from './open-address';
import { Text } from './text';

interface Props extends Pick<ComponentProps<typeof Text>, 'numberOfLines' | 'onTextLayout'> {
  text: string;
}

/** A text whose web, mail and IP addresses open when they are pressed. */
export function Linkify({ text, ...props }: Props) {
  const openAddress = useOpenAddress();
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
            onPress={() => void openAddress(address)}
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
