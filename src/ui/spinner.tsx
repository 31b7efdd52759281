import { type ComponentProps } from 'react';
import { Spinner as KitSpinner } from 'tamagui';

import { color as palette } from './tokens';

/** The kit's own finds a `$name` only in the theme, and the palette isn't there. */
export function Spinner({ color, ...props }: ComponentProps<typeof KitSpinner>) {
  const name = String(color).slice(1) as keyof typeof palette;
  return <KitSpinner color={palette[name] ?? color} {...props} />;
}
