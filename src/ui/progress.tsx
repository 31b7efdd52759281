import { type ComponentProps, useState } from 'react';
import { isWeb, Progress as KitProgress, withStaticProperties } from 'tamagui';

/**
 * Phones place the indicator by the width of the bar. It is drawn only when that is known: the kit would first let it run
 * there, as a full bar that becomes empty.
 */
function MeasuredProgress({ children, onLayout, ...props }: ComponentProps<typeof KitProgress>) {
  const [isMeasured, setIsMeasured] = useState(isWeb);
  return (
    <KitProgress
      {...props}
      onLayout={(event) => {
        setIsMeasured(isWeb || event.nativeEvent.layout.width > 0);
        onLayout?.(event);
      }}
    >
      {isMeasured && children}
    </KitProgress>
  );
}

export const Progress = withStaticProperties(MeasuredProgress, { Indicator: KitProgress.Indicator });
